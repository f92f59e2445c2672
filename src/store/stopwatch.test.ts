/*
 * Drives `elapsedTime` with three fake clocks: the browser's ticks, the device's date and the
 * server's time. Each case moves them by minutes of its own between two calls of `hearServerTime`,
 * and the elapsed time must grow by the minutes that really passed.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { elapsedTime, hearServerTime } from './stopwatch'

const MINUTE = 60_000

test.each([
  ['a minute passes', { ticks: 1, date: 1, server: 1 }, 1],
  ['the date of the device is set back', { ticks: 1, date: -59, server: 1 }, 1],
  ['the date of the device is set forward', { ticks: 1, date: 61, server: 1 }, 1],
  ['the clock of the server is set forward', { ticks: 1, date: 1, server: 61 }, 1],
  ['the device sleeps, and its ticks stop', { ticks: 1, date: 6, server: 6 }, 6],
  ['the device sleeps, and its ticks go on', { ticks: 6, date: 6, server: 6 }, 6],
])('%s: the stopwatch shows how long it lasted', (_case, minutes, lasted) => {
  const clocks = { ticks: 5 * MINUTE, date: 1e12, server: 2e12 }
  vi.spyOn(performance, 'now').mockImplementation(() => clocks.ticks)
  vi.spyOn(Date, 'now').mockImplementation(() => clocks.date)
  onTestFinished(() => void vi.restoreAllMocks())
  // The module keeps its state from case to case, so `before` is read only after this call has set
  // the baseline anew.
  hearServerTime(clocks.server)
  const before = elapsedTime()

  clocks.ticks += minutes.ticks * MINUTE
  clocks.date += minutes.date * MINUTE
  clocks.server += minutes.server * MINUTE
  hearServerTime(clocks.server)

  expect(elapsedTime() - before).toBe(lasted * MINUTE)
})
