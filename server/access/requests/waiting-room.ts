import { LARGEST_MESSAGE } from '@records/largest-message'
import type { Socket } from 'socket.io'

type Line = Socket['conn']

/** Characters that wait on one line. Parsed, they take up to twenty times the memory. */
const MOST_OF_A_STRANGER = 128 * 1024
const MOST = 4 * LARGEST_MESSAGE
/** The shortest call takes no less. */
const A_CALL = 1024
/** Packets to a client that does not take them. No page is so far behind. */
const MOST_UNSENT = 1000

type WaitingRoom = ReturnType<typeof waitingRoom>
const rooms = new WeakMap<Line, WaitingRoom>()

/** Lines on which nobody has signed in yet, the oldest first. Silent ones are apart: they drive no login screen away. */
const silent = new Set<Line>()
const strangers = new Set<Line>()
/** Of each. After a restart all pages come back at once, and beyond this they would keep driving each other away. */
const MOST_LINES = 10_000

/** Where there are too many, the oldest is closed. A page opens another. */
function add(line: Line, lines: Set<Line>) {
  const [oldest = line] = lines.add(line)
  if (lines.size <= MOST_LINES) return
  lines.delete(oldest)
  oldest.close(true)
}

/**
 * From its first packet on, a line on which more would wait than it may is closed before that is parsed. A page opens
 * another, and sends nothing large on it before its sign-in is answered.
 */
export const openWaitingRoom = (line: Line) => void rooms.set(line, waitingRoom(line))

export const waitingRoomOf = (line: Line) => rooms.get(line) as WaitingRoom

function waitingRoom(line: Line) {
  let most = MOST_OF_A_STRANGER
  let waiting = 0
  /** What of it belongs to the next call. */
  let arrived = 0
  let unsent = 0

  function forget() {
    silent.delete(line)
    strangers.delete(line)
  }
  add(line, silent)
  line.on('close', forget)
  // Or a closed one would be kept for half a minute, for a client that may never poll again.
  line.transport.discard()

  line.on('packet', ({ data }: { data?: string | Buffer }) => {
    if (silent.delete(line)) add(line, strangers)
    const length = data?.length ?? 0
    waiting += length
    if (waiting > most) line.close(true)
    // Many packets may come at once. Each call begins to wait right after this.
    else process.nextTick(() => (arrived += length))
  })
  line.on('packetCreate', () => ++unsent > MOST_UNSENT && line.close(true))
  line.on('flush', () => (unsent = 0))
  return {
    /** For the call that has just come. Answers how it leaves. */
    enter() {
      const size = Math.max(arrived, A_CALL)
      waiting += size - arrived
      arrived = 0
      return () => void (waiting -= size)
    },
    /** Somebody has signed in. */
    widen() {
      most = MOST
      forget()
    },
  }
}
