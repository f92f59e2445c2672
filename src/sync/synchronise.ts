import type { SyncResult } from '@records/sync'
import { app } from '@/api/server-client'
import { notify, notifyFailure } from '@/mixins/screen/notices'
import { useSession } from '@/store/session'

/** Runs one synchronisation. Where it does not complete, this tells why and answers nothing. */
export async function synchronise(): Promise<SyncResult | undefined> {
  try {
    const answer = await app.service('sync-database').patch(null, { siteUuid: useSession().siteInfo?.siteUid })
    if (typeof answer !== 'string') return answer
    notify(answer, 'warning', { timeout: 8000 })
  } catch (error) {
    notifyFailure(error, 'Could not sync the data')
  }
  return undefined
}
