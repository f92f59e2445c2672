/*
 * Covers inserting missing letters or whole words: how gap numbers lead to the finished words, how
 * an answer is judged, and which parts of the key are marked as inserted.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { insertElement, keyOf, sentencesOf, wordsWith } from './insert-element'

const item = (splitByWords: boolean, text: string, possibilities: string[] = []) => {
  const exercise = exerciseItem('IE', [{ text, answer: { option_collection: [], possibilities } }])
  exercise.content.epage.options.splitByWords = splitByWords
  return exercise
}

// Letters number their gaps per word: "a" has 0 and 1, "ct" has 2 to 4, so 3 lies between c and t.
// Whole words share theirs: 0 before "cat", 1 before "sat".
test.each([
  ['a letter between letters', false, 'a ct', { 3: 'a' }, ['a', 'cat']],
  ['a word before and between words', true, 'cat sat', { 0: 'The', 1: 'has' }, ['The', 'cat', 'has', 'sat']],
])('%s', (_name, byWords, text, gaps, words) => {
  expect(wordsWith(item(byWords, text), text, Object.assign([], gaps))).toEqual(words)
})

test('capitals count, and what the learner left alone is no answer', () => {
  const sentence = item(true, 'cat sat.', ['The cat sat.'])
  expect(insertElement.verdicts?.(sentence, [['The', 'cat', 'sat.']])).toEqual([true])
  expect(insertElement.verdicts?.(sentence, [['the', 'cat', 'sat.']])).toEqual([false])
  expect(insertElement.isAnswered(sentence, [['cat', 'sat.']])).toBe(false)
})

// The key is walked against the given text. In "book" the first o matches, so the second is the
// one reported; a whole word keeps the space before it.
test.each([
  ['ct', 'cat', false, 'a'],
  ['bok', 'book', false, 'o'],
  ['I am teacher.', 'I am the teacher.', true, ' the'],
])('%s lacks something of %s', (text, key, byWords, missing) => {
  const sentence = item(byWords, text, [key])
  const found = sentencesOf(sentence).flatMap((row) => keyOf(sentence, row).filter(({ isInserted }) => isInserted))
  expect(found.map(({ part }) => part).join('')).toBe(missing)
})
