import { expect, test } from 'vitest'
import { daysOf, thisMonth } from '@/components/forms/period'
import { csvLinesOf, monthAround, untilNow } from './trainer-usage'

const now = new Date(2024, 2, 10, 15)

test("a calendar's day opens its month, in its own year and no further than today", () => {
  expect(monthAround('2023-11-14', now)).toEqual({
    filterOpt: 'dateRange',
    month: 2,
    from: '2023-11-01',
    to: '2023-11-30',
  })
  expect(monthAround('2024-03-01', now)).toMatchObject({ from: '2024-03-01', to: '2024-03-10' })
  const days = daysOf(thisMonth(now), now)
  expect(days && untilNow(days, now)).toMatchObject({ start: '2024-03-01', end: '2024-03-10', sent: { to: now } })
})

test('the file adds the evaluation to the total, and names those too who did nothing', () => {
  const totals: Parameters<typeof csvLinesOf>[0] = {
    totalsum: [
      { actor: 'k', name: { firstname: 'Kavita', middlename: 'R', lastname: 'Nair' }, ms: 360_000_600, to_char: '' },
    ],
    alldata: [{ actor: 'k', verb: 'courseView', to_char: '100:00:00' }],
    evaluation: [{ actor: 'k', ms: 60_600, to_char: '00:01:00' }],
  }
  const chosen = [
    { value: 'j', label: 'Joseph Pereira' },
    { value: 'k', label: 'Kavita R Nair' },
  ]
  expect(csvLinesOf(totals, chosen).map(String)).toEqual([
    'Teacher Name,Task (HH:MM:SS),Assignment (HH:MM:SS),Course View (HH:MM:SS),Evaluation (HH:MM:SS),Total Usage (HH:MM:SS)',
    'Kavita Nair,00:00:00,00:00:00,100:00:00,00:01:00,100:01:01',
    'Joseph Pereira,00:00:00,00:00:00,00:00:00,00:00:00,00:00:00',
  ])
})
