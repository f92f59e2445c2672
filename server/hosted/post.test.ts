/*
 * Runs `post` against a local server whose path chooses how it answers: slowly, never, or with
 * half a body.
 */
import { once } from 'node:events'
import { createServer, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout } from 'node:timers/promises'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { post } from './post'

const SILENCE = 2_000
const answers: Record<string, (answer: ServerResponse) => unknown> = {
  async slowly(answer) {
    // The letter is written first, then comes the pause. Eight letters at 333 ms take about 2.7
    // seconds, longer than SILENCE, though no single pause is.
    for (const letter of '"slowly"') await setTimeout(SILENCE / 6, answer.write(letter))
    answer.end()
  },
  never: () => undefined,
  half: (answer) => answer.write('"ha'),
}
const server = createServer(({ url = '' }, answer) => answers[url.slice(1)]?.(answer))
beforeAll(() => once(server.listen(0, '127.0.0.1'), 'listening'))
// Requests left hanging would keep `close` from finishing, so their connections are cut first.
afterAll(() => (server.closeAllConnections(), server.close()))

test('an answer that comes slowly is waited for, and silence is not', async () => {
  const ask = (path: string) =>
    post(new URL(path, `http://127.0.0.1:${(server.address() as AddressInfo).port}`), 'key', {}, SILENCE)
  await Promise.all([
    expect(ask('slowly')).resolves.toMatchObject({ status: 200, body: '"slowly"' }),
    expect(ask('never')).rejects.toThrow('nothing has been heard'),
    expect(ask('half')).rejects.toThrow(),
  ])
})
