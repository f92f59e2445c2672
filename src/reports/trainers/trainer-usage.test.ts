/*
 * Checks the lines of the usage file and the shifts that keep the chart's labels apart.
 */
import { expect, test } from 'vitest'
import { clearOfEachOther, csvLinesOf } from './trainer-usage'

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
  // The total comes from milliseconds, 360,000,600 + 60,600, or 100:01:01 and a fifth of a second;
  // adding the printed times would lose a second. Whoever has times stands before those without,
  // whatever the order chosen.
  expect(csvLinesOf(totals, chosen).map(String)).toEqual([
    'Teacher Name,Task (HH:MM:SS),Assignment (HH:MM:SS),Course View (HH:MM:SS),Evaluation (HH:MM:SS),Total Usage (HH:MM:SS)',
    'Kavita Nair,00:00:00,00:00:00,100:00:00,00:01:00,100:01:01',
    'Joseph Pereira,00:00:00,00:00:00,00:00:00,00:00:00,00:00:00',
  ])
})

test('values of short times are printed one above the other, at every drawing of the chart', () => {
  const place = clearOfEachOther(12)
  const draw = () =>
    [100, 99, 60].map((y, seriesIndex) => y + place({ dataIndex: 0, seriesIndex, text: '0.30', labelRect: { y } }).dy)
  // The label at 99 is too near the one at 100 and moves up to 88, 12 away; 60 is clear already. A
  // second drawing must not pile further shifts on the first.
  expect([draw(), draw()]).toEqual([
    [100, 88, 60],
    [100, 88, 60],
  ])
})
