/*
 * Asks a running server for one drawing over two connections: the usual one gets the markup
 * itself, the one that announces READS_PACKED gets it gzipped. Unpacked and parsed, both must be
 * equal.
 */
import { gunzipSync } from 'node:zlib'
import { READS_PACKED } from '@records/packed-answer'
import { io } from 'socket.io-client'
import { expect, onTestFinished, test } from 'vitest'
import { startTestServer } from '../../../tests/server/test-server'

test('a large answer travels in less than half to whoever reads it so, and as it is to all others', async () => {
  const server = await startTestServer()
  onTestFinished(() => server.close())
  const { session, service } = await server.signIn('learner1@green')
  const socket = io(server.address, { query: READS_PACKED })
  onTestFinished(() => void socket.close())
  const call = async (...values: unknown[]) => {
    const [error, answer] = await new Promise<unknown[]>((end) =>
      socket.emit(String(values[0]), ...values.slice(1), (...reply: unknown[]) => end(reply)),
    )
    expect(error).toBeNull()
    return answer
  }
  // This socket is a connection of its own, so it has to sign in with the token before it asks for
  // anything.
  await call('create', 'authentication', { strategy: 'jwt', accessToken: session.accessToken })

  const drawing = { asset: 'who-eats-what.svg' }
  const markup: string = await service('get-svg-content').find({ query: drawing })
  const { gzip } = (await call('find', 'get-svg-content', drawing)) as { gzip: Buffer }
  expect(JSON.parse(gunzipSync(gzip).toString())).toBe(markup)
  expect(gzip.length).toBeLessThan(markup.length / 2)

  // Even this socket gets plain answers where they are shorter than 4096 characters or binary
  // already.
  expect(await call('find', 'get-server-role', {})).toBe('LOCAL')
  expect(await call('find', 'load-audio-for-waves', { asset: 'ship.mp3', path: 'words_media' })).toBeInstanceOf(Buffer)
})
