/*
 * Checks both sides of the limit on messages before sign-in. The first test writes raw bytes to
 * the port, since a client library would not stop halfway through a message; the second uses the
 * real client to send a large message without waiting for its sign-in.
 */
import { once } from 'node:events'
import { connect } from 'node:net'
import { io } from 'socket.io-client'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from './testing'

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
  // The polling answer is one digit for the kind of packet followed by JSON, hence the cut before
  // parsing the `sid`.
  const opened = await (await fetch(`${school.address}/socket.io/?EIO=4&transport=polling`)).text()
  const line = connect(Number(new URL(school.address).port), '127.0.0.1').on('error', () => undefined)
  const closed = new Promise((resolve) => line.once('close', resolve))
  line.resume().write(`${request(JSON.parse(opened.slice(1)).sid)}\r\n\r\n`)
  // A frame may only follow once the server has agreed to the upgrade. Polling gets no such answer
  // before its body, so waiting there would hang.
  if (way !== 'polling') await once(line, 'data')
  // About 200,000 bytes of the announced 16 MB, and then nothing more. The line closes only if the
  // server gives up early; otherwise the test runs into its timeout.
  line.write(Buffer.concat([frame, Buffer.alloc(200_000, '4')]))
  await closed
})

test.each(['websocket', 'polling'])('a large message right behind the sign-in waits for it (%s)', async (transport) => {
  async function sendBehind(password: string) {
    const socket = io(school.address, { forceNew: true, transports: [transport], reconnection: false })
    socket.emit('find', 'get-server-role', {})
    socket.emit('create', 'authentication', { strategy: 'local', username: 'learner1@green', password })
    const query = { word_uids: ['a'.repeat(3_000_000)] }
    return socket.emitWithAck('find', 'get-words', query).finally(() => socket.close())
  }
  // The first part of an answer is its error.
  expect(await sendBehind(school.settings.demoPassword)).toBeNull()
  // With a wrong password the 3 MB are not let through: the server cuts the connection, and the
  // pending answer fails.
  await expect(sendBehind('wrong')).rejects.toThrow('disconnected')
})
