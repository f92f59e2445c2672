/*
 * Checks the texts for days and durations at their turning points.
 */
import { expect, test } from 'vitest'
import { dayText, fancyTimeFormat } from './time-text'

// 18:30 UTC plus 5:30 hours is midnight, so this holds only where the tests run in India's time
// zone.
test('midnight in India belongs to the day that begins', () => {
  expect(dayText('2019-01-06T18:30:00.000Z')).toBe('Mon, 07-Jan-2019')
})

test.each([
  [0, '0:00 Mins'],
  [59, '0:59 Mins'],
  [3599, '59:59 Mins'],
  [3600, '1:00:00 Hrs'],
  [3725, '1:02:05 Hrs'],
])('%i seconds are %s', (seconds, text) => {
  expect(fancyTimeFormat(seconds)).toBe(text)
})
