/*
 * Steps `usePoll` through fake time, with answers given by hand, to show that the pause counts
 * from the end of a call and not from its start.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { usePoll } from './polling'

test('a poll waits for a slow answer, outlasts a failure, and ends with its screen', async () => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const calls: { resolve(answer: string): void; reject(error: Error): void }[] = []
  const ask = () => new Promise<string>((resolve, reject) => calls.push({ resolve, reject }))
  const screen = effectScope()
  const latest = screen.run(() => usePoll(ask, 1000, 'nothing'))

  await vi.advanceTimersByTimeAsync(5000)
  // Five pauses have gone by, but the first call is unanswered.
  expect(calls).toHaveLength(1)
  calls[0]?.resolve('first')
  await vi.advanceTimersByTimeAsync(1000)
  calls[1]?.reject(new Error('The line is down'))
  await vi.advanceTimersByTimeAsync(1000)
  // The failure leaves the earlier answer in place, and the third call still goes out.
  expect([latest?.value, calls.length]).toEqual(['first', 3])

  screen.stop()
  calls[2]?.resolve('late')
  await vi.advanceTimersByTimeAsync(5000)
  expect(calls).toHaveLength(3)
})
