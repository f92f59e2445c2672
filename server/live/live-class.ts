/*
 * Runs live sessions over sockets. `seats` says which session each connection of this process is
 * in, the socket's rooms decide whom a signal reaches, and `sessions` keeps the sessions and their
 * invitations. Handlers enter through `sitDown` and leave through `standUp`; a lost line or a
 * dismissal ends there too, by way of the adapter's 'leave-room' event. When the teacher stands
 * up, the session is removed and everybody is put out of its room. A timer vouches for the
 * sessions led from here and dismisses those who have signed out.
 */
import { BadRequest, Forbidden, NotFound } from '@feathersjs/errors'
import {
  type LiveCalls,
  type LiveEvents,
  MOST_LEARNERS,
  type Participant,
  type PeerSignal,
  ROOM_NOT_AVAILABLE,
  type SessionDescriptor,
} from '@records/live-session'
import type { Server, Socket } from 'socket.io'
import type { Caller, Connection } from '../access/caller'
import { inSchool, membersOf } from '../access/reach'
import { lookUpCaller } from '../access/sessions/look-ups'
import type { SiteServer } from '../access/site-server'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { openSessions, VOUCH_EVERY } from './open-sessions'

const LONGEST_NAME = 100
const LONGEST_TEXT = 2_000

export type LiveSocket = Socket<object, LiveEvents>

/**
 * Feathers hangs its connection on the socket. A socket that is gone gives undefined.
 */
export const connectionOf = (socket: LiveSocket | undefined) =>
  (socket as { feathers?: Connection } | undefined)?.feathers

/** Whatever a client has sent, and who it is. */
export type LiveHandlers = {
  [Name in keyof LiveCalls]: (
    from: { caller: Caller; socket: LiveSocket },
    ...sent: unknown[]
  ) => Promise<ReturnType<LiveCalls[Name]>>
}

// The socket's rooms. A signal reaches nobody outside the sender's session, since each address begins with its id.
const everybodyIn = (id: string) => `live ${id}`
/**
 * A participant has two such rooms: one for the connection, and one for the person, who may be
 * there with several devices.
 */
const oneIn = (id: string, participantOrUid: string) => `${id} ${participantOrUid}`
const invitee = (uid: string) => `invitee ${uid}`

/** Live sessions: who is in which, and the signals by which their browsers find each other. */
export function liveClass(io: Server<object, LiveEvents>, site: SiteServer) {
  const { database } = site
  const sessions = openSessions(database)
  /** Those who are connected to this process, by their connection. */
  const seats = new Map<string, { id: string; participant: Participant }>()

  async function sitDown(caller: Caller, socket: LiveSocket, id: string, isModerator: boolean) {
    const [person] = await database.rows<Pick<Participant, 'userFullName' | 'userPicture'>>(sql`
      SELECT split_part(username, '@', 1) AS "userFullName", avatar AS "userPicture"
      FROM users LEFT JOIN user_profile ON user_uid = users.uid WHERE users.uid = ${caller.uid}`)
    // The defaults stand in where the query finds nobody. `id`, `uid` and `isModerator` come last,
    // so that nothing read from the database replaces them.
    const participant = { userFullName: '', userPicture: null, ...person, id: socket.id, uid: caller.uid, isModerator }
    seats.set(socket.id, { id, participant })
    // The line may have gone during the query. The socket was not in the room yet, so no
    // 'leave-room' would ever clear this seat.
    if (!socket.connected) return standUp(socket.id)
    await socket.join([everybodyIn(id), oneIn(id, socket.id), oneIn(id, caller.uid)])
    // Goes to the others, not to the newcomer. Null in place of a signal says that somebody is
    // there, with no offer yet.
    socket.to(everybodyIn(id)).emit('peer-signal', participant, null)
  }

  /** However somebody leaves: by choice, dismissed from any process, or with a line that is gone. */
  async function standUp(socketId: string) {
    const seat = seats.get(socketId)
    if (!seat) return
    // Must come before the rooms are left: leaving fires 'leave-room', whose listener calls this
    // function again, and then it finds no seat and stops.
    seats.delete(socketId)
    const { id, participant } = seat
    const socket = io.sockets.sockets.get(socketId)
    for (const room of [everybodyIn(id), oneIn(id, socketId), oneIn(id, participant.uid)]) void socket?.leave(room)
    socket?.emit('session-left')
    io.to(everybodyIn(id)).emit('removeParticipantStream', socketId)
    if (!participant.isModerator) return
    // The room is emptied even if the removal fails. For each learner this fires 'leave-room',
    // which clears their seats in turn.
    const invited = await sessions.remove(id).finally(() => io.in(everybodyIn(id)).socketsLeave(everybodyIn(id)))
    tell(invited)
  }

  // Leaving one of the private rooms means nothing here; only the room of the whole session
  // counts.
  io.sockets.adapter.on('leave-room', (room: string, socketId: string) => {
    const seat = seats.get(socketId)
    if (seat && room === everybodyIn(seat.id)) standUp(socketId).catch(complain)
  })

  function tell(invited: string[]) {
    for (const uid of invited) io.to(invitee(uid)).emit('invitation-changed')
  }

  function seatOf(socket: LiveSocket) {
    const seat = seats.get(socket.id)
    if (!seat) throw new Forbidden('You are in no session')
    return seat
  }

  /** The session that this connection has opened. */
  function ownSession(socket: LiveSocket): string {
    const { id, participant } = seatOf(socket)
    if (!participant.isModerator) throw new Forbidden('Only its teacher leads a session')
    return id
  }

  const handlers: LiveHandlers = {
    'get-public-rooms': async ({ caller }) => (await sessions.all(caller)).map(({ session }) => ({ session })),

    async 'get-invitation'({ caller, socket }) {
      // Joins before it looks, so that a change in between is still announced.
      await socket.join(invitee(caller.uid))
      return (await sessions.inviting(caller)) ?? null
    },

    async openRoom({ caller, socket }, name, descriptor) {
      // Checked first, so that a faulty invitation doesn't end the session this connection is in.
      const session = await checkedDescriptor(database, caller, descriptor)
      // A connection has one seat at a time, so the old one is given up.
      await standUp(socket.id)
      const id = crypto.randomUUID()
      const answer = await sessions.add(caller, { id, name: textOf(name, LONGEST_NAME), session })
      // Any other answer goes back as it is, and nobody is seated or told.
      if (answer !== 'opened') return answer
      await sitDown(caller, socket, id, true)
      // Told only once the teacher is seated, so that whoever follows the invitation finds
      // somebody there.
      tell(session.usersInvited)
      return answer
    },

    async joinRoom({ caller, socket }, name) {
      await standUp(socket.id)
      const found = await sessions.named(caller, textOf(name, LONGEST_NAME))
      if (!found) throw new NotFound(ROOM_NOT_AVAILABLE)
      if (!found.session.usersInvited.includes(caller.uid)) throw new Forbidden('You are not invited to this session.')
      // A dismissal reaches only sockets that are in the room already. One that comes between the
      // look-up above and this line would be missed, hence the second look below.
      await sitDown(caller, socket, found.id, false)
      // Dismissed in the very moment of joining?
      if ((await sessions.inviting(caller))?.id !== found.id) await standUp(socket.id)
    },

    leaveRoom: ({ socket }) => standUp(socket.id),

    async sendSignal({ socket }, to, signal) {
      // The session is taken from the seat and not from what is sent, so `to` can name only
      // somebody in the same session.
      const { id, participant } = seatOf(socket)
      io.to(oneIn(id, textOf(to, LONGEST_NAME))).emit('peer-signal', participant, checkedSignal(signal))
    },

    async sendText({ socket }, text) {
      const { id, participant } = seatOf(socket)
      socket.to(everybodyIn(id)).emit('text-received', participant, textOf(text, LONGEST_TEXT))
    },

    async removeFromRoomList({ socket }, _name, sentUid) {
      const id = ownSession(socket)
      const uid = textOf(sentUid, LONGEST_NAME)
      // The invitation goes first; otherwise the learner could join again right after being put
      // out. Leaving the room then frees the seats of all their devices.
      await sessions.uninvite(id, uid)
      io.in(oneIn(id, uid)).socketsLeave(everybodyIn(id))
      tell([uid])
    },

    async removeParticipants({ socket }) {
      // Called for its refusal alone. Once the teacher stands up, the session ends for all.
      ownSession(socket)
      await standUp(socket.id)
    },
  }

  /** Whoever has signed out, or may no longer come in, leaves the class as well. */
  async function dismissEnded() {
    for (const [socketId, { participant }] of seats) {
      const session = connectionOf(io.sockets.sockets.get(socketId))?.session
      // If the connection is now signed in as somebody else, the seat no longer fits and is given
      // up. Deleting from a Map while looping over it skips nobody.
      const caller = session?.uid === participant.uid ? await lookUpCaller(site, session) : undefined
      if (!caller || caller.shutOut) await standUp(socketId)
    }
  }

  const timer = setInterval(() => {
    // Only sessions whose teacher sits in this process; a learner's seat vouches for nothing.
    const led = [...seats.values()].flatMap(({ id, participant }) => (participant.isModerator ? [id] : []))
    if (led.length) sessions.vouchFor(led).catch(complain)
    dismissEnded().catch(complain)
  }, VOUCH_EVERY)

  return { handlers, stop: () => clearInterval(timer) }
}

const complain = (error: unknown) => console.error('A live session was not kept up to date:', error)

/**
 * Blanks alone are refused, but the text is returned untrimmed. A NUL character is refused because
 * PostgreSQL can't store it in a text.
 */
function textOf(sent: unknown, longest: number): string {
  if (typeof sent === 'string' && sent.trim() && sent.length <= longest && !sent.includes('\0')) return sent
  throw new BadRequest(`This must be a text of at most ${longest} characters.`)
}

/**
 * Whatever is neither offer nor answer becomes null, which receivers get in the same form as the
 * news of an arrival. An `attempt` that is no number is left out.
 */
function checkedSignal(sent: unknown): PeerSignal {
  const { type, sdp, attempt } = (sent ?? {}) as Record<string, unknown>
  if (type !== 'offer' && type !== 'answer') return null
  return { type, sdp: textOf(sdp, 100_000), ...(typeof attempt === 'number' && { attempt }) }
}

async function checkedDescriptor(database: Database, caller: Caller, sent: unknown): Promise<SessionDescriptor> {
  const { usersInvited, ...flags } = (sent ?? {}) as Record<string, unknown>
  // Anything but a list counts as empty, and is refused by the next check.
  const uids = Array.isArray(usersInvited) ? usersInvited : []
  if (!uids.length || uids.length > MOST_LEARNERS) throw new BadRequest(`A session has 1 to ${MOST_LEARNERS} learners.`)
  const learners = await database.rows<{ uid: string }>(sql`
    SELECT uid FROM ${inSchool(caller, tables.users)}
    WHERE uid = ANY(${uids.map((uid) => textOf(uid, LONGEST_NAME))}) AND uid IN (${membersOf(caller, 'learner')})`)
  // The query gives each learner once, so a uid that is sent twice is refused too: two sent, one
  // found.
  if (learners.length !== uids.length) throw new BadRequest('Only learners of the school can be invited.')
  // Unknown flags are dropped and missing ones stay missing: `{ video: 1, other: true }` becomes
  // `{ video: true }`.
  const given = ['audio', 'video', 'data', 'screen', 'oneway'].filter((flag) => flag in flags)
  return { ...Object.fromEntries(given.map((flag) => [flag, Boolean(flags[flag])])), usersInvited: uids }
}
