import { hasWaitingLogs, sendForAMoment } from '@/api/outbox'
import { app, socket } from '@/api/server-client'
import { endSession } from '@/api/session'
import { within } from '@/api/within'
import { useSession } from '@/store/session'
import { useActivityLog } from './ActivityLogMixin'
import { EventBus } from './EventBus'
import { silence } from './playing'
import { notify } from './screen/notices'

const PATIENCE = 3_000

/** Signs out on this device, whatever the server says. The caller opens the login screen. */
export async function signOut(): Promise<void> {
  const uid = useSession().auth.user?.uid
  silence()
  await EventBus.emitAndWait('before-sign-out')
  // Nobody else can send it.
  await sendForAMoment()
  try {
    if (socket.connected) await within(PATIENCE, writeDownSignOut(uid))
  } catch (error) {
    console.warn('The sign-out was not written down', error)
    // A server that did not answer this will not answer the next call either; its side ends with the connection.
    socket.disconnect()
  }
  if (!(await endSession())) notify('You are signed out on this device. The server could not be told.')
  if (uid && (await hasWaitingLogs(uid))) {
    // Above the form, where somebody else may already be signing in.
    const shown = { timeout: 8000, position: 'top' } as const
    notify('Some of your answers wait on this device. They are sent when you next sign in here.', 'plain', shown)
  }
}

async function writeDownSignOut(uid?: string): Promise<void> {
  await useActivityLog().insertLog({ verb: 'logout' })
  await app.service('users').patch(null, { loggedin: false, activity_status: '' }, { query: { uid } })
}
