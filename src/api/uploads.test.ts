/*
 * Runs createUpload and whileSending against a mocked create and a clock moved by hand, so that
 * minutes on a slow line pass at once. Each test gives create a behaviour, sends a generated file,
 * and checks which parts came and how the promise ended. uploads.ts is loaded once, so the tests
 * share its queue of large files and each relies on the one before having settled. The test of
 * mishaps passes its parts on to the server's own takePart, in a temporary folder.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { placeOfParts } from '../../server/files/arrivals'
import { takePart } from '../../server/files/upload-parts'
import { readSettings } from '../../server/settings'
import { useSession } from '@/store/session'
import { sentSoFar } from './sent-so-far'

interface Part {
  uid: string
  uri: string
  from: number
  hasMore: boolean
}
/**
 * Made before the imports run, since the mock below is lifted above them too.
 */
const create = vi.hoisted(() => vi.fn())
vi.mock('./server-client', () => ({ app: { service: () => ({ create }) } }))
const { createUpload, whileSending } = await import('./uploads')

beforeEach(() => {
  // A fresh store, so that a sign-in in one test does not reach the next.
  setActivePinia(createPinia())
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

/** A file that is so long when it travels. */
function fileOf(characters: number) {
  // Base64 makes 4 characters of 3: for 3,000,000, 225,000 numbers of 10 characters give
  // 2,250,000, which travel as 3,000,000 plus the prefix. As the numbers count up, a lost, doubled
  // or misplaced part shows.
  const text = Array.from({ length: (characters * 3) / 40 }, (_, place) => String(place).padStart(10)).join('')
  return Object.assign(new Blob(), { content: text, uri: `data:audio/wav;base64,${btoa(text)}` })
}

/** By the test's clock, a file is read in no time. */
class Reader {
  result = ''
  onload = () => {}
  /**
   * The blob itself is empty, so a real reader would find none of the text.
   */
  readAsDataURL({ uri }: ReturnType<typeof fileOf>) {
    this.result = uri
    queueMicrotask(() => this.onload())
  }
}
vi.stubGlobal('FileReader', Reader)

const send = (file: Blob) => createUpload(file, { type: 'recording' })

/** The promise's answer, however long it takes by the test's clock. */
async function after<Answer>(promise: Promise<Answer>): Promise<Answer> {
  let isSettled = false
  const settle = () => (isSettled = true)
  // A failure ends the loop too, and the returned promise hands it on to the caller.
  promise.then(settle, settle)
  while (!isSettled) await vi.advanceTimersByTimeAsync(500)
  return promise
}

/** Every message takes its way there and back, and its time on the line. */
function serverBehind(charactersEachSecond: number, roundTrip = 400) {
  const parts: Part[] = []
  create.mockImplementation(async (part: Part) => {
    await new Promise((passed) => setTimeout(passed, roundTrip + (1000 * part.uri.length) / charactersEachSecond))
    // Listed on arrival, so a part still under way is not counted yet.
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
  const file = fileOf(row.size)
  const began = Date.now()
  // At 6,000 characters a second a part of 65,536 takes 11.3 seconds with its round trip. The
  // whole file far outlasts the 30 seconds, and passes because each answer starts them afresh.
  expect(await after(whileSending(30_000, send(file)))).toBe('upload')
  expect(parts.map((part) => part.uri).join('') === file.uri).toBe(true)
  expect((Date.now() - began) / 1000).toBeLessThan(row.seconds)
  expect(Math.max(...parts.map((part) => part.uri.length)) / row.speed).toBeLessThan(row.slowest)
})

/** What becomes of the third call, and of what has arrived before it. */
const mishaps = {
  'the line breaks before a part arrives': { isHeard: false, code: undefined },
  'the line breaks before its answer does': { isHeard: true, code: undefined },
  'the database starts again': { isHeard: false, code: 500 },
  'what has arrived was cleared away': { isHeard: false, code: undefined, isCleared: true },
}
test.each(Object.entries(mishaps))('a file arrives whole where %s', async (_, mishap) => {
  const settings = readSettings({ DATA_FOLDER: await mkdtemp(join(tmpdir(), 'uploads-')) })
  const [places, told, calls] = [new Set<string>(), new Set<string>(), [] as number[]]
  let arrived: Buffer | undefined
  create.mockImplementation(async ({ uid, ...part }: Part) => {
    const place = placeOfParts(settings, 'sender', uid)
    places.add(place)
    told.add(sentSoFar.value)
    // The new length is what push answers, so the third call is the lost one.
    const isLost = calls.push(part.from) === 3
    if (isLost && 'isCleared' in mishap) await rm(place)
    // Where only the answer is lost, the part is stored all the same and then comes a second time.
    if (!isLost || mishap.isHeard) arrived = await (await takePart(settings, place, { ...part }))?.()
    if (isLost) throw Object.assign(new Error('socket has been disconnected'), { code: mishap.code })
    return { id: arrived && 'upload' }
  })
  const file = fileOf(2_000_000)
  expect(await after(send(file))).toBe('upload')
  expect(arrived?.equals(Buffer.from(file.content))).toBe(true)
  expect(places.size).toBe(1)
  // Only cleared parts send the file back to its start; otherwise it goes on from the part that
  // failed.
  expect(calls.filter((from) => from === 0)).toHaveLength('isCleared' in mishap ? 2 : 1)
  const percents = [...told].map((text) => parseInt(text || '0'))
  // Sorted as numbers, since as text 100 would come before 20.
  expect(percents).toEqual([...percents].sort((one, other) => one - other))
  // The closing message goes out once every part has been answered, hence 100 at the last call.
  expect([percents.at(-1), sentSoFar.value]).toEqual([100, ''])
  await rm(settings.dataFolder, { recursive: true })
})

test.each([
  { reason: 'what the server refuses', failure: { code: 400 }, most: 1 },
  { reason: 'a line that is gone for minutes', failure: {}, most: 100 },
])('$reason is not sent for ever, and another try goes on from there', async ({ failure, most }) => {
  const parts = serverBehind(120_000)
  const file = fileOf(1_000_000)
  const sending = send(file)
  await vi.advanceTimersByTimeAsync(5_000)
  const arrived = parts.reduce((sum, part) => sum + part.uri.length, 0)
  expect(arrived).toBeGreaterThan(100_000)
  // The part under way still arrives, and the next call is the first to fail. Code 400 ends the
  // upload there; without a code the part is tried 12 times.
  create.mockClear().mockRejectedValue(Object.assign(new Error(), failure))
  await expect(after(sending)).rejects.toMatchObject(failure)
  expect(create.mock.calls.length).toBeLessThanOrEqual(most)

  const others = serverBehind(120_000)
  expect(await after(send(file))).toBe('upload')
  // The same blob finds its journey again, which the part under way may have carried beyond the
  // sum taken above.
  expect(others[0]?.from).toBeGreaterThanOrEqual(arrived)
})

test('a package is waited for while the server installs it, however often the line breaks', async () => {
  let breaks = 0
  create.mockImplementation(async ({ hasMore }: Part) => {
    if (hasMore) return {}
    await new Promise((end) => setTimeout(end, 120_000))
    // The 14 breaks are more than the 12 tries allowed, but each comes after 120 seconds, and a
    // try of over 60 sets the count back.
    if (++breaks < 15) throw new Error('socket has been disconnected')
    return { id: 'package' }
  })
  expect(await after(createUpload(fileOf(100_000), {}))).toBe('package')
})

test('no file is sent in the name of whoever signs in next', async () => {
  const parts = serverBehind(120_000)
  const signIn = (uid: string) => (useSession().auth = { user: { uid } } as ReturnType<typeof useSession>['auth'])
  signIn('one')
  // The expectations stand before the clock moves, so no rejection goes unhandled. The second file
  // waits its turn, and fails before its first part.
  const failures = [1_000_000, 200_000].map((size) => expect(send(fileOf(size))).rejects.toThrow('signed out'))
  await vi.advanceTimersByTimeAsync(3_000)
  signIn('other')
  const sent = parts.length
  await vi.advanceTimersByTimeAsync(30_000)
  await Promise.all(failures)
  // One part may be under way at the change; the sender is compared again before the next.
  expect(parts.length).toBeLessThanOrEqual(sent + 1)
})

test('nobody waits on for a line that is cut in the middle', async () => {
  const parts = serverBehind(120_000)
  const sending = whileSending(30_000, send(fileOf(3_000_000)))
  const failure = expect(sending).rejects.toThrow('The server does not answer')
  await vi.advanceTimersByTimeAsync(10_000)
  expect(parts.length).toBeGreaterThan(3)
  // This upload never settles and blocks the queue, so a large file in a test placed after this
  // one would wait for ever.
  create.mockReturnValue(new Promise(() => {}))
  // The part under way may take another second and start the 30 afresh, which still ends within
  // 33.
  await vi.advanceTimersByTimeAsync(33_000)
  await failure
})
