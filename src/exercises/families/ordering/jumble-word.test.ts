/*
 * Checks the single verdict on a sentence put in order, and the places found for its words.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { jumbleWord, placesOf } from './jumble-word'

test.each([
  ['in order', ['The', 'more', 'the', 'merrier.'], true],
  ['in another order', ['the', 'more', 'The', 'merrier.'], false],
  ['one word missing', ['The', 'more', 'the'], false],
])('%s', (_name, answer, right) => {
  expect(jumbleWord.verdicts?.(exerciseItem('JW', [{ text: 'The more \\u0074he merrier.' }]), answer)).toEqual([right])
})

test('of equal words each is placed once', () => {
  // The first rose takes place 1, so the second must take 4, not 1 again.
  expect(placesOf(['a', 'rose', 'is', 'a', 'rose'], ['rose', 'a', 'rose'])).toEqual([1, 0, 4])
})
