/*
 * Checks how a period becomes the days shown and the days sent. A fixed clock is handed to each
 * function, so the results do not depend on the day of the run.
 */
import { expect, test } from 'vitest'
import { daysOf, daysUntilNow, monthAround, thisMonth } from './period'

const now = new Date(2024, 2, 10, 15)

// Month 1 is February, with 29 days in 2024. Its first day ends at midnight on 2 February, its
// last at midnight on 1 March.
test('a month is shown whole and sent from the end of its first day', () => {
  expect(daysOf({ filterOpt: 'month', month: 1, from: '', to: '' }, now)).toEqual({
    start: '2024-02-01',
    end: '2024-02-29',
    sent: { from: new Date(2024, 1, 2), to: new Date(2024, 2, 1) },
  })
})

test('a range needs both its days, and travels as they are', () => {
  const range = { filterOpt: 'dateRange', month: 1, from: '2024-03-05', to: '' } as const
  expect(daysOf(range, now)).toBeUndefined()
  expect(daysOf({ ...range, to: '2024-03-10' }, now)?.sent).toEqual({ from: '2024-03-05', to: '2024-03-10' })
})

// November is month 10, but the filter offers none after the current one, so it is capped at 2.
test("a calendar's day opens its month, in its own year and no further than today", () => {
  expect(monthAround('2023-11-14', now)).toEqual({
    filterOpt: 'dateRange',
    month: 2,
    from: '2023-11-01',
    to: '2023-11-30',
  })
  // March would end on the 31st, which is later than the clock, so the 10th takes its place.
  expect(monthAround('2024-03-01', now)).toMatchObject({ from: '2024-03-01', to: '2024-03-10' })
  expect(daysUntilNow(thisMonth(now), now)).toMatchObject({ start: '2024-03-01', end: '2024-03-10', sent: { to: now } })
})
