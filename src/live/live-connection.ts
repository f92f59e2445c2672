/*
 * Holds this device's place in a live session: who takes part, their streams and the chat. Signals
 * from the server reach onSignal, which either hands them to a peer line or, where two devices
 * share no media, just notes the other as present. Whatever ends the session goes through end,
 * which undoes the listeners, timer, tracks and lines once and then tells the owner why.
 */
import type { Participant, PeerSignal } from '@records/live-session'
import { effectScope, shallowReactive, shallowRef } from 'vue'
import { liveEvents, signal } from '@/api/live-signals'
import { socket } from '@/api/server-client'
import { EventBus } from '@/mixins/EventBus'
import { whenAnswered } from '@/mixins/screen/when-answered'
import { release } from './capture'
import { connectPeer, type Peer } from './peer'
import { sessionTypes, type SessionType } from './session-types'

/** A teacher whose server process has died tells nobody, so learners ask. */
const ASK_EVERY = 5_000

export interface ChatMessage {
  msg: string
  /** Missing for one's own. */
  from?: Participant
}

/** Why this device is in its session no longer. */
export type Ending = 'left' | 'ended' | 'line lost' | 'capture stopped'

interface Seat {
  name: string
  type: SessionType
  isModerator: boolean
  local?: MediaStream
  onEnd(why: Ending): void
}

export type LiveConnection = ReturnType<typeof connect>

/** The session that this device is in. A learner's shared screen keeps it beyond the live class's own screen. */
export const liveConnection = shallowRef<LiveConnection>()

/** Begins to listen; the caller then opens or joins the room, and leaves again when that fails. */
export function takeSeat(seat: Seat): LiveConnection {
  // The old seat has to leave first, because its ending clears liveConnection and would wipe out
  // the new one.
  liveConnection.value?.leave()
  return (liveConnection.value = connect(seat))
}

function connect({ name, type, isModerator, local, onEnd }: Seat) {
  const { tracks, screenOf } = sessionTypes[type]
  const peers = new Map<string, Peer>()
  /** Those to whom the line stands. */
  const participants = shallowReactive(new Map<string, Participant>())
  const streams = shallowReactive(new Map<string, MediaStream>())
  const msgsArr = shallowReactive<ChatMessage[]>([])
  let isOver = false

  function onSignal(from: Participant, given: PeerSignal) {
    const send = (own: PeerSignal) => signal('sendSignal', from.id, own)
    // In a "multiscreenshare" two learners are not linked, but a learner and the teacher are;
    // "chat" has no tracks, so nobody is linked.
    const isLinked = tracks.length > 0 && (!screenOf || isModerator || from.isModerator)
    if (isLinked) {
      const peer = peers.get(from.id) ?? meet(from, send)
      if (given) void peer.take(given)
    } else if (!participants.has(from.id)) {
      participants.set(from.id, from)
      // Answers just the first signal from someone, or two devices would greet each other without
      // end.
      void whenAnswered(send(null), () => undefined)
    }
  }

  // Both sides compare the same two socket ids, so exactly one calls: "a1" calls "b2", and "b2"
  // waits for the offer.
  function meet(from: Participant, send: (own: PeerSignal) => Promise<unknown>): Peer {
    const peer = connectPeer({
      type,
      local,
      isCaller: String(socket.id) < from.id,
      send,
      onStands(stream) {
        participants.set(from.id, from)
        if (stream) streams.set(from.id, stream)
      },
      onLost: () => lose(from.id),
    })
    peers.set(from.id, peer)
    return peer
  }

  // Keeps the peer, which goes on renewing its line; part closes it for good.
  function lose(id: string) {
    participants.delete(id)
    streams.delete(id)
  }

  function part(id: string) {
    peers.get(id)?.close()
    peers.delete(id)
    lose(id)
  }

  const onText = (from: Participant, msg: string) => void msgsArr.push({ msg, from })
  const onEnded = () => end('ended')
  const onLineLost = () => end('line lost')
  liveEvents.on('peer-signal', onSignal).on('text-received', onText)
  liveEvents.on('removeParticipantStream', part).on('session-left', onEnded)
  socket.on('disconnect', onLineLost)
  // Browsers fire this when the user or the device stops a track, not when release calls stop(),
  // so end does not set it off itself.
  for (const track of local?.getTracks() ?? []) track.onended = () => end('capture stopped')
  // Detached, so the sign-out listener outlives the component in which the seat was taken.
  const scope = effectScope(true)
  scope.run(() => EventBus.on('before-sign-out', () => end('left')))
  const stillInvited = () => whenAnswered(signal('get-invitation'), (found) => found?.name !== name && end('ended'))
  const timer = isModerator ? undefined : setInterval(stillInvited, ASK_EVERY)

  function end(why: Ending) {
    if (isOver) return
    isOver = true
    liveEvents.off('peer-signal', onSignal).off('text-received', onText)
    liveEvents.off('removeParticipantStream', part).off('session-left', onEnded)
    socket.off('disconnect', onLineLost)
    scope.stop()
    clearInterval(timer)
    release(local)
    // The keys are copied because part deletes from both maps; a chat has participants without
    // peers.
    for (const id of [...peers.keys(), ...participants.keys()]) part(id)
    if (socket.connected) void whenAnswered(signal('leaveRoom'), () => undefined)
    liveConnection.value = undefined
    onEnd(why)
  }

  return {
    name,
    type,
    local,
    participants,
    streams,
    msgsArr,
    async sendText(msg: string) {
      // One's own text is listed only after the server has answered; a failed send adds nothing.
      await signal('sendText', msg)
      msgsArr.push({ msg })
    },
    leave: () => end('left'),
  }
}
