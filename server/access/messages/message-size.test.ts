/*
 * Runs a real server and sends it messages above the 64 KB that any sender may use, to see which
 * are cut off while they arrive, which are refused unread and which reach their service. Raw
 * sockets play the stranger, since a client library would not announce a body and then leave it
 * unfinished. The later tests sign learners in and tell the outcomes apart by the error that comes
 * back. All of them share one server, so connections left open by one test are still there in the
 * next.
 */
import { once } from 'node:events'
import { connect } from 'node:net'
import { io } from 'socket.io-client'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../../tests/server/test-server'

let school: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  school = await startTestServer()
})
afterAll(() => school.close())

const host = 'HTTP/1.1\r\nHost: school\r\n'
const upgrade = `${host}Connection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: ${'A'.repeat(22)}==`
/** The head of a text frame of 16 MB. */
const frame = Buffer.from('81ff000000000100000000000000', 'hex')

test.each<[way: string, request: (sid: string) => string]>([
  ['a web socket', () => `GET /socket.io/?EIO=4&transport=websocket ${upgrade}`],
  ['a web socket after polling', (sid) => `GET /socket.io/?EIO=4&transport=websocket&sid=${sid} ${upgrade}`],
  ['polling', (sid) => `POST /socket.io/?EIO=4&transport=polling&sid=${sid} ${host}Content-Length: 16777216`],
])("a stranger's large message over %s is refused long before its end", { timeout: 5000 }, async (way, request) => {
  const opened = await (await fetch(`${school.address}/socket.io/?EIO=4&transport=polling`)).text()
  const line = connect(Number(new URL(school.address).port), '127.0.0.1').on('error', () => undefined)
  const closed = new Promise((resolve) => line.once('close', resolve))
  // The polling handshake answers with a packet type digit before its JSON, hence the slice.
  // Without `resume` nothing would read the replies, and `close` might never come.
  line.resume().write(`${request(JSON.parse(opened.slice(1)).sid)}\r\n\r\n`)
  // An upgrade is answered before any frame may follow, but a POST may get no answer until its
  // body comes.
  if (way !== 'polling') await once(line, 'data')
  line.write(Buffer.concat([frame, Buffer.alloc(200_000, '4')]))
  await closed
})

test.each(['websocket', 'polling'])('a large message right behind the sign-in waits for it (%s)', async (transport) => {
  async function sendBehind(password: string) {
    const socket = io(school.address, { forceNew: true, transports: [transport], reconnection: false })
    socket.emit('find', 'get-server-role', {})
    socket.emit('create', 'authentication', { strategy: 'local', username: 'learner1@green', password })
    const recording = { type: 'recording', uri: 'A'.repeat(3_000_000) }
    return socket.emitWithAck('create', 'uploads', recording).finally(() => socket.close())
  }
  // The first part of an answer is its error.
  expect(await sendBehind(school.settings.demoPassword)).toMatchObject({
    message: 'Only WAV recordings can be sent here',
  })
  // A failed sign-in leaves no caller, so the limit stays at 64 KB and the socket is destroyed:
  // the acknowledgement rejects instead of bringing an error.
  await expect(sendBehind('wrong')).rejects.toThrow('disconnected')
})

const many = Array(500_000).fill({})
const text = 'x'.repeat(6_000_000)

// A learner's log may have 1,048,576 characters: 500,000 times `{},` makes about 1.5 million and
// is refused, while 1,000,000 pass and fail only at the form check. An upload may be longer, but
// needs few texts and no backslash, which each escaped line break brings.
test.each<[what: string, service: string, body: object, refusal: string | undefined]>([
  ['a log of countless values', 'user-logs', many, 'more than the server takes'],
  ['a log longer than any', 'user-logs', { verb: 'courseView', outcome: text }, 'more than the server takes'],
  ['what only calls itself a file', 'uploads', { type: 'recording', uri: '', many }, 'more than the server takes'],
  [
    'a file in another writing',
    'uploads',
    { type: 'recording', uri: '\n'.repeat(100_000) },
    'more than the server takes',
  ],
  ['a file', 'uploads', { type: 'recording', uri: text }, 'Only WAV recordings'],
  ['a long log', 'user-logs', { verb: 'courseView', outcome: text.slice(0, 1_000_000) }, 'courseView/context must be'],
])('of the large messages of a learner only honest ones are read: %s', async (_what, service, body, refusal) => {
  const learner = await school.signIn('learner2@green')
  await expect(learner.service(service).create(body)).rejects.toThrow(refusal)
  // The line holds.
  await learner.service('roles').find()
})

test(
  'one person fills no memory with files that never end, and keeps nobody else from sending',
  { timeout: 30_000 },
  async () => {
    const part = { type: 'recording', uri: 'A'.repeat(100_000), from: 0 }
    const begin = async (username: string, hasMore = true) =>
      (await school.signIn(username)).service('uploads').create({ ...part, hasMore })
    // These sockets must stay open, because only connected ones of the same account count. The
    // seventeenth finds 16 others and keeps the 64 KB limit, which 100,000 characters exceed.
    for (let device = 0; device < 16; device++) await begin('learner3@green')
    const next = await school.signIn('learner3@green')
    const isCut = next.service('uploads').create({ ...part, hasMore: true })
    await expect(isCut).rejects.toThrow()
    expect(await begin('learner4@green')).toEqual({})
  },
)
