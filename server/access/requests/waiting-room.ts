import { LARGEST_MESSAGE } from '@records/largest-message'
import type { Socket } from 'socket.io'

type Line = Socket['conn']

/** Characters that wait on one line. Parsed, they take up to twenty times the memory. */
const MOST_OF_A_STRANGER = 128 * 1024
const MOST = 4 * LARGEST_MESSAGE
/** The shortest call takes no less. */
const A_CALL = 1024

type WaitingRoom = ReturnType<typeof waitingRoom>
const rooms = new WeakMap<Line, WaitingRoom>()

/**
 * From its first packet on, a line on which more would wait than it may is closed before that is parsed. A page opens
 * another, and sends nothing large on it before its sign-in is answered.
 */
export const openWaitingRoom = (line: Line) => void rooms.set(line, waitingRoom(line))

export const waitingRoomOf = (line: Line) => rooms.get(line) as WaitingRoom

function waitingRoom(line: Line) {
  let most = MOST_OF_A_STRANGER
  let waiting = 0
  /** What has come since the last call: the next one's. */
  let arriving = 0

  line.on('packet', ({ data }: { data?: string | Buffer }) => {
    arriving += data?.length ?? 0
    if (waiting + arriving > most) line.close(true)
  })
  return {
    /** For the call that has just come. Answers how it leaves. */
    enter() {
      const size = Math.max(arriving, A_CALL)
      arriving = 0
      waiting += size
      return () => void (waiting -= size)
    },
    /** Somebody has signed in. */
    widen: () => void (most = MOST),
  }
}
