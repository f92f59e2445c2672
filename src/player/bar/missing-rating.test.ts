/*
 * Checks which skip question comes next, given two rows to rate, the stars so far and the
 * questions already agreed to.
 */
import { expect, test } from 'vitest'
import { missingRating } from './missing-rating'

test.each([
  ['no stars at all', [], [], 'Skip Evaluation'],
  ['no stars, skipped once', [], ['Skip Evaluation'], 'Skip Remaining Evaluation'],
  ['no stars, skipped for good', [], ['Skip Evaluation', 'Skip Remaining Evaluation'], undefined],
  ['only the second of two rated', [null, 4], [], 'Skip Remaining Evaluation'],
  ['all rated', [5, 4], [], undefined],
] as const)('%s', (_name, stars, agreed, question) => {
  // The copies are needed because `as const` makes the table's arrays readonly.
  expect(missingRating([...stars], 2, [...agreed])).toBe(question)
})
