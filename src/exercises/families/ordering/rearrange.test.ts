/*
 * Checks that an order is judged by what the sentences say, not by their positions: the text's
 * first and last sentences read the same.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { sentenceChips } from './rearrange'

const rhyme = exerciseItem('RTS', [{ text: 'Knock!' }, { text: 'Who is there?' }, { text: 'Knock!' }])

test.each([
  ['equal sentences stand for each other', [2, 1, 0], [true, true, true]],
  ['each place is judged by itself', [1, 0, 2], [false, false, true]],
  ['a sentence left in the pool is missed', [0, 1], [true, true, false]],
])('%s', (_name, order, verdicts) => {
  // Place 2 of the order [0, 1] is empty, so it matches no sentence.
  expect(sentenceChips.verdicts?.(rhyme, order)).toEqual(verdicts)
})
