import type { Connection } from '../../server/access/caller'
import { wholeUri } from '../../server/files/upload-parts'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

interface Part {
  uri: string
  hasMore?: boolean
}
const create = vi.hoisted(() => vi.fn())
vi.mock('./server-client', () => ({ app: { service: () => ({ create }) } }))
const { createUpload, whileSending } = await import('./uploads')

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Every message takes its way there and back, and its time on the line. */
function serverBehind(charactersEachSecond: number, roundTrip = 400) {
  const parts: Part[] = []
  create.mockImplementation(async (part: Part) => {
    await new Promise((passed) => setTimeout(passed, roundTrip + (1000 * part.uri.length) / charactersEachSecond))
    parts.push(part)
    return part.hasMore ? {} : { id: 'upload' }
  })
  return parts
}

test.each([
  { line: '50 kbit/s', speed: 6_000, size: 3_000_000, seconds: 600, slowest: 15 },
  { line: '1 Mbit/s', speed: 120_000, size: 3_000_000, seconds: 45, slowest: 3 },
  { line: 'a fast line around the world', speed: 50_000_000, size: 14_000_000, seconds: 15, slowest: 1 },
])('a file passes in parts that suit $line, and is waited for as long as they come', async (row) => {
  const parts = serverBehind(row.speed)
  const uri = Array.from({ length: row.size / 10 }, (_, place) => String(place).padStart(10)).join('')
  const began = Date.now()
  const sending = whileSending(30_000, createUpload({ type: 'recording', uri }))
  await vi.runAllTimersAsync()
  expect(await sending).toBe('upload')
  expect(parts.map((part) => part.uri).join('') === uri).toBe(true)
  expect((Date.now() - began) / 1000).toBeLessThan(row.seconds)
  expect(Math.max(...parts.map((part) => part.uri.length)) / row.speed).toBeLessThan(row.slowest)
})

test.each(['before a part arrives', 'before its answer does', 'between two parts'])(
  'a file whose connection is lost %s arrives whole on the next',
  async (when) => {
    let [connection, calls, arrived] = [{} as Connection, 0, '']
    create.mockImplementation(async (part: Part) => {
      const isLost = ++calls === 3
      if (isLost && when !== 'before its answer does') connection = {} as Connection
      if (isLost && when === 'before a part arrives') throw new Error('socket has been disconnected')
      const uri = wholeUri({ ...part }, connection, [], Infinity)
      if (isLost) {
        connection = {} as Connection
        throw new Error('socket has been disconnected')
      }
      arrived = uri ?? ''
      return { id: uri && 'upload' }
    })
    const uri = Array.from({ length: 200_000 }, (_, place) => String(place).padStart(10)).join('')
    expect(await createUpload({ type: 'recording', uri })).toBe('upload')
    expect(arrived === uri).toBe(true)
  },
)

test('nobody waits on for a line that is cut in the middle', async () => {
  const parts = serverBehind(120_000)
  const sending = whileSending(30_000, createUpload({ type: 'recording', uri: 'x'.repeat(3_000_000) }))
  const failure = expect(sending).rejects.toThrow('The server does not answer')
  await vi.advanceTimersByTimeAsync(10_000)
  expect(parts.length).toBeGreaterThan(3)
  create.mockReturnValue(new Promise(() => {}))
  await vi.advanceTimersByTimeAsync(33_000)
  await failure
})
