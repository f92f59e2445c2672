import type { BookOutcome } from '@records/work/user-log'
import { findOwnProfile } from '@/api/school-records'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'
import { within } from '@/api/within'
import { uploadAddress } from '@/components/media/media-address'
import { saveFile } from '@/mixins/files'
import { notify } from '@/mixins/screen/notices'
import { useSession } from '@/store/session'
import { inFileName } from '../../parts/assignment-title'
import { joinAsMp3 } from './join-as-mp3'

/** Milliseconds. */
const PATIENCE = 15_000

async function findReadingLog(query: Query) {
  const own = { actor: useSession().auth.user?.uid, verb: 'readBook', $limit: 1, ...query }
  return (await within(PATIENCE, app.service('user-logs').find({ query: own }))).data[0]
}

/** Saves the learner's latest reading of an assignment's book as one MP3, in whichever assignment it was recorded. */
export async function downloadBook({ uid, title }: { uid: string; title: string }): Promise<void> {
  const opened = await findReadingLog({ target: uid })
  const latest = opened && (await findReadingLog({ context: opened.context, $sort: { updatedAt: -1 } }))
  if (!latest) return notify('Not Attempted', 'info')
  const uploads = (latest.outcome as BookOutcome).pagesRecord.flatMap(({ recordedAudio }) => recordedAudio || [])
  if (!uploads.length) return notify('Not Recorded yet', 'info')

  const { firstname, lastname } = (await within(PATIENCE, findOwnProfile()))?.name ?? {}
  const learner = [firstname, lastname].filter(Boolean).join('_')
  const name = [inFileName(title), learner, latest.updatedAt.split('T')[0]].join('_')
  saveFile(`${name}.mp3`, await joinAsMp3(uploads.map(uploadAddress)))
}
