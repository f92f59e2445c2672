/*
 * Checks where a text can be broken, that breaks are compared without regard to order, and what is
 * recorded when each word has its own tries.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { gapsBetweenLetters, gapsBetweenWords } from './breaks'
import { breaksByItem } from './breaks-by-item'
import { breaksByWord } from './breaks-by-word'

// The bee takes positions 1 and 2, so "b" is at 3. A break may follow "a" (0) or the second half
// of the bee (2), but not its first half (1).
test.each([
  ['a b  c', [0, 2], []],
  ['go on', [1], [0, 3]],
  ['a🐝b c', [3], [0, 2]],
])('the gaps of "%s"', (text, words, letters) => {
  expect([gapsBetweenWords(text), gapsBetweenLetters(text)]).toEqual([words, letters])
})

test('by word the order of breaks does not matter, and a text without any is right untouched', () => {
  const texts = [
    { text: 'a b c', answer: [2, 0] },
    { text: 'Stop!', answer: [] },
    { text: 'a b c', answer: [0] },
  ]
  expect(breaksByWord.verdicts?.(exerciseItem('SB', texts), [[0, 2], null, [0, 2]])).toEqual([true, true, false])
})

// "rabbit" is found at the third of 3 tries and earns 1/3; "I" has no gap and earns 1. The mean is
// 0.67.
test.each([
  ['an assignment', false, '0.67', 0.67],
  ['a course', true, undefined, 0],
])('by item the record of %s keeps every try', (_name, isCourse, score, genericScore) => {
  const item = exerciseItem('SB', [
    { text: 'rabbit', answer: [2] },
    { text: 'I', answer: [] },
  ])
  const tries = [[1], [1, 2], [2]]
  expect(breaksByItem.outcome?.(item, [tries, [[]]], { duration: 9_000, noofattempts: 3, isCourse })).toEqual({
    userAnswer: [
      { ans: tries, duration: 0, score },
      { ans: [[]], duration: 0 },
    ],
    actualAnswer: [[2], []],
    genericScore,
  })
})
