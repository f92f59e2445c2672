import type { SessionDescriptor } from '@records/live-session'

export type SessionType = 'video' | 'audio' | 'chat' | 'screenshare' | 'multiscreenshare'

interface Kind {
  label: string
  descriptor: Omit<SessionDescriptor, 'usersInvited'>
  /** The tracks that travel from browser to browser. */
  tracks: ('audio' | 'video')[]
  /** Whose screen is shared. Learners are then connected to the teacher only, and nobody sees the own picture. */
  screenOf?: 'teacher' | 'learners'
  capture?: MediaStreamConstraints
}

export const sessionTypes: Record<SessionType, Kind> = {
  video: {
    label: 'Video Conferencing',
    descriptor: { audio: true, video: true },
    tracks: ['audio', 'video'],
    capture: { audio: true, video: { width: { ideal: 1920 }, height: { ideal: 1080 }, frameRate: 30 } },
  },
  audio: {
    label: 'Audio Conferencing',
    descriptor: { audio: true, video: false },
    tracks: ['audio'],
    capture: { audio: true, video: false },
  },
  chat: { label: 'Text Chat', descriptor: { data: true }, tracks: [] },
  screenshare: {
    label: 'Screen-share',
    descriptor: { screen: true, oneway: true },
    tracks: ['video'],
    screenOf: 'teacher',
  },
  multiscreenshare: {
    label: 'Multi-screen-share',
    descriptor: { screen: true },
    tracks: ['video'],
    screenOf: 'learners',
  },
}

/** The type of a session, from its descriptor as the browser keeps it; "video" where that says nothing. */
export function typeOfSession(stored: string | null): SessionType {
  try {
    const { audio, video, data, screen, oneway } = JSON.parse(stored ?? '') as SessionDescriptor
    if (screen) return oneway ? 'screenshare' : 'multiscreenshare'
    if (data) return 'chat'
    return audio && (video === false || video === 0) ? 'audio' : 'video'
  } catch {
    return 'video'
  }
}
