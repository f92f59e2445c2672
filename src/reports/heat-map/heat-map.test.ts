/*
 * Checks the counters and the average line of the file on small classes given as bare percents.
 */
import { expect, test } from 'vitest'
import { csvLinesOf, heatMapOf } from './heat-map'

const mapOf = (...learners: number[][]) =>
  heatMapOf(
    learners.map((ys) => ({ name: 'A', extra: 'a', data: ys.map((y) => ({ x: '', y, extra: '', taskID: '' })) })),
  )

// In the second case the mean of 100 and 25 is 62.5: the counter keeps it, while the average row
// holds 63. In the third, 0.1 + 0.2 would leave a tail, but 30 / 100 does not.
test.each([
  [
    'a 0 is an attempt',
    [
      [0, -1],
      [-1, -1],
    ],
    [2, 1, 1, '0.00%'],
    ['Average', 0, 0, 0, '0.00'],
  ],
  ['a half is rounded up', [[100], [25]], [2, 2, 0, '62.50%'], ['Average', 0.63, 0.63, '63.00']],
  ['a total has no tail of digits', [[10, 20]], [1, 1, 0, '15.00%'], ['Average', 0.1, 0.2, 0.3, '15.00']],
  ['a class may be empty', [], [0, 0, 0, '0.00%'], ['Average', 0, '0.00']],
])('%s', (_case, learners, counters, lastLine) => {
  const map = mapOf(...learners)
  expect(Object.values(map.counters)).toEqual(counters)
  expect(csvLinesOf(map.rows).at(-1)).toEqual(lastLine)
})
