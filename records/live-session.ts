export const MOST_LEARNERS = 8
export const ROOM_NOT_AVAILABLE = 'Room not available'

/** What travels in a live session, and who is asked to it. */
export interface SessionDescriptor {
  audio?: boolean | number
  video?: boolean | number
  data?: boolean | number
  screen?: boolean | number
  oneway?: boolean | number
  usersInvited: string[]
}

export interface Invitation {
  /** Unlike the name, never that of an earlier session. */
  id: string
  name: string
  session: SessionDescriptor
}

/** Somebody in a session, as the server knows them. */
export interface Participant {
  /** Of the connection, and of its one stream: a person on two devices takes part twice. */
  id: string
  uid: string
  userFullName: string
  userPicture: string | null
  isModerator: boolean
}

/** An offer or an answer, whole with its candidates; null only says "I am here". An answer repeats its offer's attempt. */
export type PeerSignal = { type: 'offer' | 'answer'; sdp: string; attempt?: number } | null

/** What clients ask of the server. A session is named by its name, which its school has only once. */
export interface LiveCalls {
  'get-public-rooms'(identifier: null): { session: SessionDescriptor }[]
  /** From now on this connection also hears of new invitations. */
  'get-invitation'(): Invitation | null
  openRoom(name: string, session: SessionDescriptor): 'opened' | 'name taken' | 'learners taken'
  joinRoom(name: string): void
  leaveRoom(): void
  sendSignal(to: string, signal: PeerSignal): void
  sendText(text: string): void
  /** Dismisses a learner, on all devices. */
  removeFromRoomList(name: string, uid: string): void
  /** Ends the session for everybody. */
  removeParticipants(name: string): void
}

export type LiveAnswer<Answer> = { answer: Answer } | { refusal: string; code: number }

/** What the server tells by itself. */
export interface LiveEvents {
  /** Ask for it: one has come, or gone. */
  'invitation-changed'(): void
  'peer-signal'(from: Participant, signal: PeerSignal): void
  'text-received'(from: Participant, text: string): void
  removeParticipantStream(streamId: string): void
  /** This connection is in its session no longer. */
  'session-left'(): void
}
