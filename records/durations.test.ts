/*
 * Tables of inputs and expected results pin down how durations are parsed and written, including
 * the texts that count as nothing.
 */
import { expect, test } from 'vitest'
import {
  clockSeconds,
  fancyTimeFormat,
  hoursMinutesSecondsText,
  minutesDotSeconds,
  minutesSecondsText,
} from './durations'

test.each([
  ['05:30', 330],
  ['1:02', 62],
  ['1:02:03', 3723],
  ['08:09 min', 489],
  ['90', 0],
  ['', 0],
  [undefined, 0],
])('a duration of "%s" is %i seconds', (text, seconds) => {
  expect(clockSeconds(text)).toBe(seconds)
})

// Milliseconds are floored to whole seconds, so 59,999 gives 59; the text "3725000" gives 3725
// seconds, which is 62:05 or 01:02:05.
test.each([
  [null, '00:00', '00:00:00', 0],
  [59_999, '00:59', '00:00:59', 0.59],
  ['3725000', '62:05', '01:02:05', 62.05],
  [360_000_000, '6000:00', '100:00:00', 6000],
])('%s ms are %s, %s and, in a chart, %s', (duration, ...written) => {
  // `written` gathers the last three columns, so they must stand in the order of the functions
  // listed here.
  expect([minutesSecondsText, hoursMinutesSecondsText, minutesDotSeconds].map((as) => as(duration))).toEqual(written)
})

test.each([
  [0, '0:00 Mins'],
  [125, '2:05 Mins'],
  [3599, '59:59 Mins'],
  [3725, '1:02:05 Hrs'],
])('an estimate of %i seconds reads %s', (seconds, text) => {
  expect(fancyTimeFormat(seconds)).toBe(text)
})
