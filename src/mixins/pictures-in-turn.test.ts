/*
 * Drives bringPicture with a fetch that the test answers by hand, so that the order of requests
 * shows in one list. The three pictures share one queue, and each step depends on what the step
 * before left under way.
 */
import { expect, test, vi } from 'vitest'
import { bringPicture, isHere } from './pictures-in-turn'
import { withLoader } from './screen/loader'

vi.mock('@/api/server-client', () => ({ whenUnused: () => Promise.resolve() }))

test('pictures come one at a time, give way to what somebody waits for, and are not fetched once out of sight', async () => {
  vi.useFakeTimers()
  const asked: string[] = []
  // Belongs to the latest fetch only; an earlier one can end just by its abort signal.
  let arrive = () => {}
  vi.stubGlobal('fetch', (address: string, { signal }: { signal: AbortSignal }) => {
    asked.push(address)
    return new Promise((resolve, reject) => {
      arrive = () => resolve(new Response(''))
      signal.addEventListener('abort', () => reject(signal.reason))
    })
  })
  const settled = () => vi.advanceTimersByTimeAsync(1000)
  const scrolledAway = new AbortController()
  bringPicture('aarav', new AbortController().signal)
  bringPicture('diya', scrolledAway.signal)
  bringPicture('zoya', new AbortController().signal)
  await settled()
  expect(asked).toEqual(['aarav'])

  let answer = () => {}
  void withLoader(() => new Promise<void>((end) => (answer = end)))
  await settled()
  expect(asked).toEqual(['aarav'])
  answer()
  await settled()
  // The wait aborted the first request, so the same picture is asked for again before the queue
  // moves on.
  expect(asked).toEqual(['aarav', 'aarav'])

  scrolledAway.abort()
  arrive()
  await settled()
  expect(asked).toEqual(['aarav', 'aarav', 'zoya'])
  // The request for zoya is still open, so it does not count as here.
  expect(['aarav', 'diya', 'zoya'].map(isHere)).toEqual([true, false, false])
})
