/*
 * Checks the day texts and the comparison of dates, with missing and unreadable dates among them.
 */
import { expect, test } from 'vitest'
import { checkDateIsGreaterOrNot, dayText, getFormattedDate, listDayText, shortDayText } from './DateMixin'

// The texts suppose a zone 5:30 ahead of UTC: 19:37:03Z on 7 July is 1:07:03 on the 8th, while a
// bare day stays that day.
test.each([
  ['2021-07-07T19:37:03Z', ['Thu, 08-Jul-2021', '08-Jul-21', '8-July-2021', 'Thurs, 8-July-2021 1:7:3']],
  ['2022-03-01', ['Tue, 01-Mar-2022', '01-Mar-22', '1-Mar-2022', 'Tue, 1-Mar-2022 0:0:0']],
  ['no date', ['', '', '', '']],
  [null, ['', '', '', '']],
])('%s is written as the day it is where the viewer lives', (moment, texts) => {
  expect([dayText, shortDayText, listDayText, getFormattedDate].map((as) => as(moment))).toEqual(texts)
})

test.each([
  ['2021-07-06', '2021-07-05', true],
  ['2021-07-05', '2021-07-05', false],
  ['2021-07-06', null, false],
])('%s is later than %s: %s', (first, second, isLater) => {
  expect(checkDateIsGreaterOrNot(first, second)).toBe(isLater)
})
