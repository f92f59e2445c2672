/*
 * Checks the clock's digits, and a timed exam under fake timers from its start to its closing.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { clockDigits, useExam } from './exam'

// Part seconds are dropped: 3_903_999 ms are 3903 whole seconds, or 1 h 5 min 3 s.
test.each([
  [90_000, '00:01:30'],
  [3_903_999, '01:05:03'],
  [-1, '00:00:00'],
])('%i ms are %s', (milliseconds, shown) => {
  expect(clockDigits(milliseconds).join(':')).toBe(shown)
})

test('an exam of 90 seconds ends after 90 seconds, with a record of what was submitted', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const leave = vi.fn(async () => true)
  const session = { leave, submitting: undefined, sessionUid: '' }
  const exam = effectScope().run(() => useExam({ ExList: [], isExam: true, examTime: 90 }, session))

  vi.advanceTimersByTime(89_000)
  expect(exam?.examMessage).toBeUndefined()
  // Runs to 149 seconds: the extra 59 would show a clock that ends the exam twice.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(exam?.examMessage).toBe('Your time is up!')
  expect(leave).toHaveBeenCalledOnce()

  expect(localStorage.getItem('eexam')).toBe('true')
  expect(await exam?.closeExam()).toBe(90_000)
  expect(localStorage.getItem('eexam')).toBeNull()
})
