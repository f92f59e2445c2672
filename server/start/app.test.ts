/*
 * Checks what a running server does with clients that send too much, over web sockets and over
 * polling: it refuses the message or drops the line. Several tests write the protocol by hand,
 * since a regular client would not leave a message unfinished or its answers unfetched. All share
 * one server, which has to go on serving others.
 */
import { once } from 'node:events'
import { connect } from 'node:net'
import { LARGEST_MESSAGE } from '@records/largest-message'
import { io } from 'socket.io-client'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'

let school: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  school = await startTestServer()
})
afterAll(() => school.close())

const host = 'HTTP/1.1\r\nHost: school\r\n'
/**
 * The handshake asks for a key of 16 bytes in base64, which is 22 characters and two equals signs.
 */
const upgrade = `${host}Connection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: ${'A'.repeat(22)}==`
/** The head of a text frame of 16 MB. */
const frame = Buffer.from('81ff000000000100000000000000', 'hex')

test.each<[way: string, request: (sid: string) => string]>([
  ['a web socket', () => `GET /socket.io/?EIO=4&transport=websocket ${upgrade}`],
  ['a web socket after polling', (sid) => `GET /socket.io/?EIO=4&transport=websocket&sid=${sid} ${upgrade}`],
  ['polling', (sid) => `POST /socket.io/?EIO=4&transport=polling&sid=${sid} ${host}Content-Length: 16777216`],
])('a message that is too large is refused long before its end over %s', { timeout: 5000 }, async (way, request) => {
  // The answer starts with a digit for the kind of packet, hence the `slice(1)` before the JSON is
  // read.
  const opened = await (await fetch(`${school.address}/socket.io/?EIO=4&transport=polling`)).text()
  // The server may cut the line while this side still writes; only the closing matters, not the
  // error.
  const line = connect(Number(new URL(school.address).port), '127.0.0.1').on('error', () => undefined)
  const closed = new Promise((resolve) => line.once('close', resolve))
  line.resume().write(`${request(JSON.parse(opened.slice(1)).sid)}\r\n\r\n`)
  if (way !== 'polling') await once(line, 'data')
  line.write(Buffer.concat([frame, Buffer.alloc(LARGEST_MESSAGE, '4')]))
  // Nothing on this side ends the line, so this resolves only when the server does.
  await closed
})

test('of the messages that are not too large, one of countless values is not read either, and the line holds', async () => {
  const learner = await school.signIn('learner2@green')
  const write = (outcome: unknown) => learner.service('user-logs').create({ verb: 'courseView', outcome })
  // This comes to about 1.5 MB of JSON, at three characters for each `{},`.
  await expect(write(Array(500_000).fill({}))).rejects.toThrow('more than the server takes')
  // Read, and refused for what it says.
  await expect(write('x'.repeat(LARGEST_MESSAGE - 1000))).rejects.toThrow('courseView/context must be')
})

test.each(['websocket', 'polling'])(
  'a stranger who sends 200 KB over %s is not heard, and may come again',
  async (way) => {
    const socket = io(school.address, { forceNew: true, transports: [way], reconnectionDelay: 10 })
    const next = (event: string) => new Promise((resolve) => socket.once(event, resolve))
    await next('connect')
    const closed = next('disconnect')
    socket.emit('create', 'authentication', { strategy: 'local', username: 'x'.repeat(200_000) }, {})
    await closed
    // The client comes back by itself after a lost line, but would not after being told to
    // disconnect.
    await next('connect')
    socket.close()
    await school.signIn('learner2@green')
  },
)

/** A client that takes only what it asks for. */
async function openPolling() {
  const way = `${school.address}/socket.io/?EIO=4&transport=polling`
  const { sid } = JSON.parse((await (await fetch(way)).text()).slice(1))
  const send = async (body: string) => (await fetch(`${way}&sid=${sid}`, { method: 'POST', body })).ok
  expect(await send('40')).toBe(true)
  // Answers wait on the server until `take` fetches them.
  return { send, take: async () => (await fetch(`${way}&sid=${sid}`)).text() }
}

const largeCall = `420["find","get-server-role",{"x":"${'x'.repeat(60_000)}"}]`

// The character `\x1e` parts the packets within one body. In the second case 2000 packets per body
// call for answers that nobody fetches.
test.each([
  ['whose large calls come behind small ones', `42["x"]\x1e${largeCall}`, 10],
  ['who takes no answers', Array(2000).fill('3').join('\x1e'), 2],
])('a stranger %s is cut off', async (_, body, times) => {
  const { send } = await openPolling()
  const heard = []
  for (let time = 0; time < times; time++) heard.push(await send(body).catch(() => false))
  // Earlier bodies may still be accepted; only the last has to fail.
  expect(heard.at(-1)).toBe(false)
})

test('whoever has left a line and joined it again is there once', async () => {
  const { send, take } = await openPolling()
  for (const packet of ['41', '40']) await send(packet)
  // Empties the line first, so that only the answer to the `3` is counted. A second membership
  // would bring `server-time` twice.
  await take()
  await send('3')
  expect((await take()).match(/server-time/g)).toHaveLength(1)
})
