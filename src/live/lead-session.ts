/*
 * Opens, runs and closes a session for the teacher. Opening goes in steps: check that the invited
 * learners are free, capture the devices, take the seat, then ask the server for the room. The
 * connection reports its end through onEnd, which clears the session flag, and disposing of the
 * scope leaves the session.
 */
import { onScopeDispose } from 'vue'
import { signal } from '@/api/live-signals'
import { useSave } from '@/mixins/screen/loading'
import { notify, notifyFailure } from '@/mixins/screen/notices'
import { tell } from '@/mixins/screen/questions'
import { useSession } from '@/store/session'
import { capture, NoCapture, release } from './capture'
import { type Ending, liveConnection, takeSeat } from './live-connection'
import { sessionTypes, type SessionType } from './session-types'

const REFUSALS = {
  'learners taken': 'Few students already in other session',
  'name taken': 'Session name already exist, please try different',
}

/**
 * 'left' and 'ended' have no text here, so those endings pass without a message.
 */
const ENDINGS: { [why in Ending]?: string } = {
  'line lost': 'The connection to the server was lost, and the session has ended.',
  'capture stopped': 'Sharing was stopped, and the session has ended.',
}

/** The teacher's side of a session. It ends when the teacher leaves its screen. */
export function useLeading() {
  const session = useSession()
  let isLeft = false

  function onEnd(why: Ending) {
    session.updatesessionflg(false)
    const reason = ENDINGS[why]
    if (reason) void tell(reason)
  }

  async function open(name: string, type: SessionType, usersInvited: string[]) {
    // Asked first, so that nobody chooses a screen to share for nothing.
    const rooms = await signal('get-public-rooms', null)
    const isTaken = rooms.some((room) => room.session.usersInvited.some((uid) => usersInvited.includes(uid)))
    if (isTaken) return notify(REFUSALS['learners taken'])

    const local = await capture(type, true)
    // The teacher may leave while the browser still asks for the devices; no connection exists yet
    // to release them, so it happens here.
    if (isLeft) return release(local)
    const connection = takeSeat({ name, type, isModerator: true, local, onEnd })
    try {
      const answer = await signal('openRoom', name, { ...sessionTypes[type].descriptor, usersInvited })
      // The connection may have ended while the answer was under way; liveConnection is then no
      // longer this one, and the flag stays off.
      if (answer === 'opened') session.updatesessionflg(liveConnection.value === connection)
      else notify(REFUSALS[answer])
    } finally {
      // Reached after a refusal or an error too, so that a room that did not open keeps no seat or
      // camera.
      if (!session.sessionflg) connection.leave()
    }
  }

  onScopeDispose(() => {
    isLeft = true
    liveConnection.value?.leave()
  })

  return {
    createSession: useSave(open, 'Could not create the session', {
      failed: (error, what) => (error instanceof NoCapture ? tell(error.message, what) : notifyFailure(error, what)),
    }),
    dismissstudent: useSave(
      (name: string, uid: string) => signal('removeFromRoomList', name, uid),
      'Could not dismiss the learner',
    ),
    closefullsession: useSave((name: string) => signal('removeParticipants', name), 'Could not destroy the session'),
  }
}
