/*
 * Drives takeTurns and the waiting room with a pretended socket, without any network. A call sends
 * a packet and then goes through the middleware that takeTurns registered; its name enters began
 * once it is let through, and finish answers it. Tests change the session by hand before they
 * finish a sign-in, because the turns read it at that moment. Timers are faked, so the patience of
 * a turn passes only when a test moves the clock.
 */
import { EventEmitter } from 'node:events'
import { LARGEST_MESSAGE } from '@records/largest-message'
import type { Socket } from 'socket.io'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { takeTurns } from './turns'
import { openWaitingRoom } from './waiting-room'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** A client's socket, and what becomes of the calls that come over it. */
function openLine() {
  const transport = Object.assign(new EventEmitter(), { writable: true, discard: () => undefined })
  // There is a session from the start, so any sign-in that finishes without a change to it counts
  // as one that succeeded.
  const feathers = { session: { uid: 'asha' } as { uid: string } | undefined }
  const began: string[] = []
  const answers: Record<string, unknown> = {}
  const finish: Record<string, () => void> = {}
  let take: Parameters<Socket['use']>[0] = () => undefined
  const conn = Object.assign(new EventEmitter(), { transport, close: vi.fn() })
  // Must come before takeTurns, which looks up the room of this conn.
  openWaitingRoom(conn as unknown as Socket['conn'])
  const line = { feathers, conn, use: (fn: typeof take) => (take = fn) }
  const socket = Object.assign(new EventEmitter(), line)
  takeTurns(socket as unknown as Socket)

  function call(name: string, service = 'roles', length = 100) {
    conn.emit('packet', { data: { length } })
    const reply = (error: unknown) => (answers[name] = error ?? 'done')
    const event: Parameters<typeof take>[0] = ['find', service, {}, reply]
    take(event, () => {
      began.push(name)
      // Looked up only on finishing: by then the turns have put their own reply at the end of the
      // event, and that one ends the turn.
      finish[name] = () => event.at(-1)(null)
    })
  }
  return { socket, conn, transport, feathers, began, answers, finish, call }
}

const names = ['1', '2', '3', '4', '5', '6', '7']

test('a client has four calls at work, and all are answered in their order', () => {
  const { call, began, answers, finish } = openLine()
  for (const name of names) call(name)
  expect(began).toEqual(['1', '2', '3', '4'])
  finish['3']?.()
  expect(began).toEqual(['1', '2', '3', '4', '5'])
  for (const name of names) finish[name]?.()
  expect(Object.keys(answers)).toHaveLength(7)
})

test('an answer that a slow line has not taken yet keeps its turn', () => {
  const { call, began, finish, transport } = openLine()
  for (const name of names) call(name)
  transport.writable = false
  finish['1']?.()
  expect(began).toHaveLength(4)
  // Set before the event, since the turn checks it again on ready and would otherwise wait for the
  // next one.
  transport.writable = true
  transport.emit('ready')
  expect(began).toHaveLength(5)
})

test('long calls do not keep the others waiting for ever', () => {
  const { call, began, finish } = openLine()
  for (const name of names) call(name)
  vi.advanceTimersByTime(30_000)
  expect(began).toEqual(names)
  for (const name of names) finish[name]?.()
  for (const name of names) call(name)
  // The late answers of 1 to 4 must not free a place twice. Only 5 to 7 still held one, so nothing
  // is at work afterwards, and four of the seven new calls begin: 7 + 4 = 11.
  expect(began).toHaveLength(11)
})

test('whoever signs out leaves no calls to the next person, and a closed line none at all', () => {
  const { call, began, answers, finish, feathers, socket } = openLine()
  for (const name of names) call(name)
  call('sign-out', 'authentication')
  feathers.session = undefined
  finish['sign-out']?.()
  expect([answers['5'], answers['7']]).toMatchObject([{ code: 401 }, { code: 401 }])
  feathers.session = { uid: 'ravi' }
  call('of Ravi')
  call('sign-in of Sita', 'authentication')
  call('of Sita')
  // At this point 'of Ravi' waits for a place and 'of Sita' for the sign-in before it. Both are
  // dropped, so the answers below start nothing.
  socket.emit('disconnect')
  for (const name of [...names, 'sign-in of Sita']) finish[name]?.()
  expect(began).toEqual(['1', '2', '3', '4', 'sign-out', 'sign-in of Sita'])
})

test('a call is done in the name of whoever sent it, though another signs in on the same line', () => {
  const { call, began, answers, finish, feathers } = openLine()
  for (const name of names) call(name)
  call('sign-in of Ravi', 'third-party-user-details')
  call('of Ravi')
  call('sign-in of Sita', 'authentication')
  call('of Sita')
  finish['1']?.()
  // The place of 1 is free, yet 5 stays back while a sign-in has no answer.
  expect(began).toEqual(['1', '2', '3', '4', 'sign-in of Ravi'])
  feathers.session = { uid: 'ravi' }
  finish['sign-in of Ravi']?.()
  feathers.session = { uid: 'sita' }
  finish['sign-in of Sita']?.()
  expect(began.slice(5)).toEqual(['sign-in of Sita', 'of Sita'])
  for (const name of ['5', '6', '7', 'of Ravi']) expect(answers[name]).toMatchObject({ code: 401 })
})

test('what waits goes on when a sign-in fails, and what came before any sign-in afterwards', () => {
  // With asha the session stays the same, as after a failed sign-in. Without a session the waiting
  // calls have no known sender, so they are not refused when ravi signs in.
  for (const session of [{ uid: 'asha' }, undefined]) {
    const { call, began, finish, feathers } = openLine()
    feathers.session = session
    for (const name of names) call(name)
    call('sign-in', 'authentication')
    feathers.session ??= { uid: 'ravi' }
    finish['1']?.()
    finish['sign-in']?.()
    expect(began).toEqual(['1', '2', '3', '4', 'sign-in', '5'])
  }
})

test('a line is closed when more waits on it than a page has to say: what has begun or was refused counts no more', () => {
  // Each call is read before the next one comes.
  vi.spyOn(process, 'nextTick').mockImplementation((act) => act())
  const { conn, call, finish, feathers } = openLine()
  const send = () => names.forEach((name) => call(name, 'uploads', LARGEST_MESSAGE))
  const finishAll = () => names.forEach((name) => finish[name]?.())
  for (const uid of ['asha', 'ravi', 'sita']) {
    call('sign-in', 'authentication')
    feathers.session = { uid }
    finish['sign-in']?.()
    finishAll()
    send()
    finishAll()
    send()
  }
  expect(conn.close).not.toHaveBeenCalled()
  // Four calls are at work and three wait. The first message here brings the waiting to four times
  // LARGEST_MESSAGE, which is just allowed; the second makes it five and closes the line.
  send()
  expect(conn.close).toHaveBeenCalled()
  vi.restoreAllMocks()
})

test('of too many lines on which nobody signs in the oldest is closed, and silent ones are counted apart', () => {
  const [learner, silent, loginScreen] = [openLine(), openLine(), openLine()]
  learner.call('sign-in', 'authentication')
  learner.finish['sign-in']?.()
  loginScreen.call('1')
  // Each new line leaves the silent ones with its first packet, so only the strangers pass 10,000.
  // Lines left there by earlier tests go first, and loginScreen goes with the last one added.
  for (let count = 0; count < 10_000; count++) openLine().conn.emit('packet', {})
  expect([learner, silent, loginScreen].map(({ conn }) => conn.close.mock.calls.length)).toEqual([0, 0, 1])
})
