/*
 * Checks that offered words are unescaped and trimmed alike for showing and for judging.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { offeredWords, offersOf } from './offered-words'

const itemWith = (value: string) =>
  exerciseItem('FIB', [
    { text: 'No gap here.', answer: '' },
    { text: '', answer: [[{ value, status: true }]] },
  ])

test.each([
  ['twice escaped', 'caf\\u005cu00e9', 'café', true],
  ['with blanks around it', ' cat ', 'cat', true],
  ['empty', '', '', false],
])('an accepted word that is %s', (_name, value, offered, isRight) => {
  // The item without gaps keeps an empty list, so that positions still match the items.
  expect(offersOf(itemWith(value))).toEqual([[], [[offered]]])
  // An empty word equals an empty answer, yet an empty gap is never right.
  expect(offeredWords.verdicts?.(itemWith(value), [[], [offered]])).toEqual([isRight])
})
