/*
 * Checks when an item counts as one lone word.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { isOneWord } from './recording'

// Blanks around the word are trimmed, an escaped blank inside it counts, and words in `richtext`
// do not make up for an empty text.
test.each([
  [[{ text: ' ship ' }], true],
  [[{ text: 'a\\u0020ship' }], false],
  [[{ text: '', richtext: [{ word: 'ship', beautify: 'bold' }] }], false],
  [[{ text: 'ship' }, { text: 'sheep' }], false],
])('%j is a lone word: %s', (content, expected) => {
  expect(isOneWord(exerciseItem('REC', content))).toBe(expected)
})
