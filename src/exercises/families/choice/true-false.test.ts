/*
 * Checks which labels a stored pair setting leads to, and how statements are judged.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { labelsOf, trueFalse } from './true-false'

// Numbers run from 0 to 6, so 7 is read as a label of its own, lacks a second one and falls back.
test.each([
  [undefined, ['True', 'False']],
  ['', ['True', 'False']],
  [0, ['True', 'False']],
  [7, ['True', 'False']],
  ['2', ['Correct', 'Incorrect']],
  ['Fact|Opinion|Both', ['Fact', 'Opinion']],
])('the labels of %j', (state_pair, labels) => {
  expect(labelsOf(exerciseItem('TF', [], { state_pair }))).toEqual(labels)
})

test('an untouched statement is never right, one without a stated answer is false', () => {
  const item = exerciseItem('TF', [{ answer: 'true' }, { answer: false }, { answer: '' }])
  expect(trueFalse.verdicts?.(item, [true, '', false])).toEqual([true, false, true])
})
