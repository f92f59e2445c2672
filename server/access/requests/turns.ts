import { NotAuthenticated } from '@feathersjs/errors'
import { SESSION_ENDED } from '@records/people/shut-out'
import type { Socket } from 'socket.io'
import type { Connection } from '../caller'
import { waitingRoomOf } from './waiting-room'

/** What one client has at work at once. Its other calls wait, so that it cannot make everybody else wait. */
const MOST_AT_WORK = 4
/** A synchronisation takes minutes: after this time the next call begins beside it. */
const LONG = 30_000

const methods = new Set(['find', 'get', 'create', 'patch', 'remove'])
/** After these, somebody else may be on the connection. */
const signInServices = new Set<unknown>(['authentication', 'third-party-user-details'])

type Reply = (...answer: unknown[]) => void
interface Waiting {
  begin(): void
  leave(): void
  reply?: Reply
  /** Who sent it, where that was known. */
  sender?: string
}

/**
 * The calls of a client are answered a few at a time, in the order in which they came. None begins before the sign-in is
 * answered behind which it came, nor while another is under way: the session on the connection is that of its sender.
 */
export function takeTurns(socket: Socket): void {
  const connection = (socket as unknown as { feathers: Connection }).feathers
  const room = waitingRoomOf(socket.conn)
  let waiting: Waiting[] = []
  let atWork = 0
  /** Sign-ins and sign-outs without an answer yet, each with what has come behind it. */
  const signIns: { begin(): void; behind: (() => void)[] }[] = []

  function beginNext() {
    while (!signIns.length && atWork < MOST_AT_WORK && waiting.length) waiting.shift()?.begin()
  }

  /** Answers what ends the turn. */
  function beginTurn() {
    let isOver = false
    function end() {
      if (isOver) return
      isOver = true
      clearTimeout(patience)
      atWork--
      beginNext()
    }
    const patience = setTimeout(end, LONG)
    atWork++
    return end
  }

  /** An answer that waits for a slow line still fills the memory. */
  function whenSent(act: () => void) {
    const { transport } = socket.conn
    if (transport.writable) act()
    else transport.once('ready', () => whenSent(act))
  }

  /** Nobody's calls are done in the name of whoever signs in next. */
  function refuseFormer() {
    const isFormer = ({ sender }: Waiting) => sender !== undefined && sender !== connection.session?.uid
    const former = waiting.filter(isFormer)
    waiting = waiting.filter((call) => !isFormer(call))
    for (const { leave, reply } of former) {
      leave()
      reply?.(new NotAuthenticated(SESSION_ENDED).toJSON())
    }
  }

  function signIn(event: unknown[], begin: () => void) {
    const reply = takeReply(event)
    const behind: (() => void)[] = []
    event.push((...answer: unknown[]) => {
      signIns.shift()
      if (connection.session) room.widen()
      refuseFormer()
      reply?.(...answer)
      for (const take of behind) take()
      signIns[0]?.begin()
      beginNext()
    })
    signIns.push({ begin, behind })
    if (signIns.length === 1) begin()
  }

  function queue(event: unknown[], begin: () => void, leave: () => void) {
    const reply = takeReply(event)
    waiting.push({
      leave,
      reply,
      sender: connection.session?.uid,
      begin() {
        const end = beginTurn()
        event.push((...answer: unknown[]) => {
          reply?.(...answer)
          whenSent(end)
        })
        begin()
      },
    })
    beginNext()
  }

  socket.use((event, next) => {
    const [method, service] = event
    const leave = room.enter()
    const begin = () => {
      leave()
      next()
    }
    const isCall = methods.has(method)
    if (isCall && signInServices.has(service)) return signIn(event, begin)
    const take = () => (isCall ? queue(event, begin, leave) : begin())
    const last = signIns.at(-1)
    if (last) last.behind.push(take)
    else take()
  })
  socket.on('disconnect', () => {
    waiting = []
    for (const { behind } of signIns) behind.length = 0
  })
}

const takeReply = (event: unknown[]) => (typeof event.at(-1) === 'function' ? (event.pop() as Reply) : undefined)
