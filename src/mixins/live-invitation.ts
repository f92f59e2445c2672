import type { Invitation } from '@records/live-session'
import { onScopeDispose, shallowRef, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { liveEvents, signal } from '@/api/live-signals'
import { client } from '@/api/server-client'
import { storage } from '@/store/storage'
import { onBusEvent } from './EventBus'
import { whenAnswered } from './screen/when-answered'

/** A learner who is reading a result or typing finishes that first. The player lies outside the frame. */
const UNDISTURBED: unknown[] = ['assignmentSummaryReport', 'edit-profile', 'lxCollab']

export const invitation = shallowRef<Invitation | null>(null)
/** The session that needs the learner on its screen no more. */
let settled: string | undefined

/** Lets the learner go. The same invitation leads back only where it is asked for `again`. */
export function freeLearner({ again = false } = {}): void {
  if (again) settled = undefined
  else if (invitation.value) settled = invitation.value.id
  storage.remove('CollabSessionID', 'CollabSession')
  invitation.value = null
  if (again) void askForInvitation()
}

function askForInvitation(): Promise<void> {
  return whenAnswered(signal('get-invitation'), (found) => {
    if (!found) storage.remove('CollabSessionID', 'CollabSession')
    invitation.value = found?.id === settled ? null : found
  })
}

/** For a learner's frame: leads to the live class that a teacher has opened for them. */
export function useLiveInvitation(): void {
  const route = useRoute()
  const router = useRouter()

  watch([invitation, () => route.name], ([invited, name]) => {
    if (!invited || UNDISTURBED.includes(name) || route.matched.every(({ path }) => path !== '/main-page')) return
    storage.set('CollabSessionID', invited.name)
    storage.set('CollabSession', JSON.stringify(invited.session))
    void router.push({ name: 'lxCollab' })
  })

  onBusEvent('before-sign-out', () => (settled = undefined))

  void askForInvitation()
  liveEvents.on('invitation-changed', askForInvitation)
  client.on('authenticated', askForInvitation)
  onScopeDispose(() => {
    liveEvents.off('invitation-changed', askForInvitation)
    client.off('authenticated', askForInvitation)
    invitation.value = null
  })
}
