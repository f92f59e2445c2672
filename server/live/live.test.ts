/*
 * Plays the live class end to end: servers run in this process, clients sign in over web sockets,
 * and a small HTTP server stands in for the push service. The tests share these servers and two
 * lists, one of open sockets and one of pushed messages, which the hooks set up and clear away.
 * `person` makes a client; its `ask` gives the answer or the code of a refusal, and its `hears`
 * waits for an event from the server. The tests check both what arrives and what must not.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { json } from 'node:stream/consumers'
import { io, type Socket } from 'socket.io-client'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { openSiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { listen } from '../start/listen'

/**
 * Filled by the push service below and read by the last test, which expects exactly one entry, so
 * a push sent by any other test would make it fail.
 */
const pushed: { key?: string; message: unknown }[] = []
const pushService = createServer(async (request, response) => {
  // The body is read to its end and noted before the reply goes out. Once the sender has its
  // reply, the entry is there to be checked.
  pushed.push({ key: request.headers.authorization, message: await json(request) })
  response.end('{}')
})

let server: Awaited<ReturnType<typeof startTestServer>>
/** On PostgreSQL the learners use a second server on the same database. */
let second: Awaited<ReturnType<typeof listen>> | undefined
const sockets: Socket[] = []

beforeAll(async () => {
  // Port 0 lets the system choose a free port, which can only be read after listening has begun.
  // The address goes into the settings, so this comes before the start of the server.
  await once(pushService.listen(0, '127.0.0.1'), 'listening')
  const sendUrl = `http://127.0.0.1:${(pushService.address() as AddressInfo).port}/fcm/send`
  const push = { sendUrl, serverKey: 'secret', targetToken: 'phone', title: 'School', body: 'Hello' }
  server = await startTestServer({ hosted: true, push })
  if (server.settings.databaseUrl) second = await listen(await openSiteServer(server.settings))
})
afterAll(async () => {
  for (const socket of sockets) socket.close()
  pushService.close()
  await second?.close()
  await server.close()
})

async function person(username?: string) {
  // With a second server, teachers and learners sit on different ones, so their signals and
  // invitations have to pass between the two. Without it, everybody uses the same address.
  const address = second && username?.startsWith('learner') ? `http://127.0.0.1:${second.ports[0]}` : server.address
  // Without `forceNew`, clients of the same address could share one connection; here each person
  // stands for a device of their own.
  const socket = io(address, { forceNew: true, transports: ['websocket'] })
  sockets.push(socket)
  const heard: unknown[][] = []
  // Each event is kept as its name followed by its values. The server's time is left out, or a
  // list that should be empty would not be.
  socket.onAny((...event) => event[0] !== 'server-time' && heard.push(event))
  const credentials = { strategy: 'local', username, password: server.settings.demoPassword }
  // A refused sign-in brings no answer, so the uid stays undefined and the socket remains that of
  // a stranger. This is how `person()` without a name gets its 401 below.
  const uid = await new Promise<string | undefined>((signedIn) =>
    socket.emit('create', 'authentication', credentials, (_error: unknown, answer?: { user: { uid: string } }) =>
      signedIn(answer?.user.uid),
    ),
  )
  return {
    socket,
    uid,
    heard,
    /** The answer, or the code of the refusal. */
    async ask(name: string, ...values: unknown[]) {
      // A refusal carries a code and no answer, and a success the reverse. An answer of null
      // therefore comes through as null.
      const { answer, code } = await socket.emitWithAck(name, ...values)
      return code ?? answer
    },
    // Looks through all that was heard since the connection opened, so an event that came before
    // the call counts as well.
    hears: (...event: unknown[]) => vi.waitFor(() => expect(heard).toContainEqual(event), 15_000),
  }
}

test('only the invited come in, signals stay inside, and the session ends with its teacher', async () => {
  const [teacher, other, first, next, outsider, inBlue, nobody] = await Promise.all([
    person('trainer1@green'),
    person('trainer2@green'),
    person('learner1@green'),
    person('learner2@green'),
    person('learner3@green'),
    person('learner1@blue'),
    person(),
  ])
  expect(await first.ask('get-invitation')).toBeNull()
  const session = { data: true, usersInvited: [first.uid, next.uid] }
  expect(await teacher.ask('openRoom', 'Reading', session)).toBe('opened')
  await first.hears('invitation-changed')
  expect(await first.ask('get-invitation')).toMatchObject({ name: 'Reading', session })
  await first.ask('joinRoom', 'Reading')
  await next.ask('joinRoom', 'Reading')

  const inviting = (...people: { uid?: string }[]) => ({ usersInvited: people.map(({ uid }) => uid) })
  // Each row has who asks, the call with its values, and the expected answer. The order of checks
  // shows in the first two: the outsider is free, so only the name clashes, while `first` already
  // sits in Reading, so the learners are refused although the name Writing is free.
  const tries = [
    [other, ['openRoom', 'Reading', inviting(outsider)], 'name taken'],
    [other, ['openRoom', 'Writing', inviting(outsider, first)], 'learners taken'],
    [other, ['openRoom', 'Writing', inviting(inBlue)], 400],
    [other, ['openRoom', 'Writing', inviting(teacher)], 400],
    [other, ['openRoom', { name: 1 }, inviting(outsider)], 400],
    [other, ['removeFromRoomList', 'Reading', first.uid], 403],
    [other, ['removeParticipants', 'Reading'], 403],
    [first, ['removeFromRoomList', 'Reading', next.uid], 403],
    [outsider, ['openRoom', 'Mine', inviting(outsider)], 403],
    [outsider, ['get-public-rooms', null], 403],
    [outsider, ['joinRoom', 'Reading'], 403],
    [outsider, ['sendSignal', first.socket.id, null], 403],
    [inBlue, ['joinRoom', 'Reading'], 404],
    [nobody, ['joinRoom', 'Reading'], 401],
  ] as const
  // One after the other, as the rows count on the same state: Reading open, and the outsider still
  // invited nowhere. The name of the call is shown when a row fails.
  for (const [who, [name, ...values], answer] of tries) expect(await who.ask(name, ...values), name).toBe(answer)

  // Longer than a notification of PostgreSQL can be.
  const offer = { type: 'offer', sdp: 'a'.repeat(20_000) }
  // The outsider's signal goes out before the teacher's. The check for silence follows only after
  // the teacher has heard the later one, so it does not merely look too early.
  await first.ask('sendSignal', outsider.socket.id, offer)
  await first.ask('sendSignal', teacher.socket.id, offer)
  await teacher.hears('peer-signal', expect.objectContaining({ userFullName: 'learner1', isModerator: false }), offer)
  expect(outsider.heard).toEqual([])

  await teacher.ask('removeFromRoomList', 'Reading', first.uid)
  await first.hears('session-left')
  await next.hears('removeParticipantStream', first.socket.id)
  // Being taken off the list ends both rights at once: to speak in the session and to come back
  // into it.
  expect([await first.ask('sendText', 'Still here?'), await first.ask('joinRoom', 'Reading')]).toEqual([403, 403])

  // Nobody closes the room by a call here; the loss of the teacher's connection alone must end the
  // session and free its learners.
  teacher.socket.close()
  await next.hears('session-left')
  expect([await next.ask('get-invitation'), await other.ask('get-public-rooms', null)]).toEqual([null, []])
})

test('whoever is deactivated leaves the class, and takes it along as its teacher', async () => {
  const [teacher, first, next] = await Promise.all(
    ['trainer2', 'learner4', 'learner5'].map((one) => person(`${one}@green`)),
  )
  await teacher?.ask('openRoom', 'Spelling', { data: true, usersInvited: [first?.uid, next?.uid] })
  for (const learner of [first, next]) await learner?.ask('joinRoom', 'Spelling')
  // Writes straight to the table, so the class gets no call that tells it of the change.
  const deactivate = (uid?: string) => server.database.rows(sql`UPDATE users SET status = false WHERE uid = ${uid}`)
  await deactivate(first?.uid)
  await first?.hears('session-left')
  // What was heard is never cleared. This line also proves that the event awaited at the end comes
  // from the teacher's deactivation and not from the first learner's.
  expect(next?.heard).not.toContainEqual(['session-left'])
  await deactivate(teacher?.uid)
  await next?.hears('session-left')
})

test("only a manager's push message goes out, with the key and to the phone of the settings", async () => {
  const send = async (token: string) => {
    // The message names a phone of its own, which must have no effect: the entry checked below has
    // `phone` from the settings.
    const body = JSON.stringify({ notification: { body: 'No school today' }, to: 'another phone' })
    const headers = { Authorization: `Bearer ${token}` }
    return (await fetch(`${server.address}/fcm/send`, { method: 'POST', headers, body })).status
  }
  const tokenOf = async (name: string) => (await server.signIn(name)).session.accessToken
  expect([await send('made up'), await send(await tokenOf('trainer1@green'))]).toEqual([401, 403])
  expect(await send(await tokenOf('incharge@green'))).toBe(204)
  // The lists must be of equal length, so this also shows that the two refused messages never
  // reached the push service.
  expect(pushed).toMatchObject([
    { key: 'key=secret', message: { notification: { title: 'School', body: 'No school today' }, to: 'phone' } },
  ])
})
