/*
 * Gives each exercise an answer, looks up its real rules and checks whether Submit counts, reminds
 * or is ignored.
 */
import { expect, test } from 'vitest'
import { exerciseTypeOf } from '@/exercises/exercise-types'
import { exerciseItem } from '../../../tests/client/exercise-item'
import { judgeSubmit } from './judge-submit'

const options = [{ answer: true }, { answer: false }]
/**
 * The subtype changes the rules: the same two false values count as an answer without it and are
 * ignored with it.
 */
const COMPREHENSION_CHOICE = { asset_subtype: '25995fff-7016-4b0d-9a82-75d8e39ae662' }

test.each([
  ['an untouched exercise', exerciseItem('MC', options), [], 'remind'],
  ['a choice that was taken back', exerciseItem('MC', options), [false, false], 'remind'],
  ['a choice', exerciseItem('MC', options), [false, true], 'answered'],
  ['statements all called false', exerciseItem('COMP', options), [false, false], 'answered'],
  ['an untouched exercise that refuses silently', exerciseItem('COMP', options, COMPREHENSION_CHOICE), [], 'remind'],
  ['... touched, with nothing left', exerciseItem('COMP', options, COMPREHENSION_CHOICE), [false, false], 'ignore'],
])('%s', (_name, exercise, user_answer, expected) => {
  exercise.content.epage.options.user_answer = user_answer
  const type = exerciseTypeOf(exercise.content.info)
  // If no type were found, the result would be undefined, which no row expects, so the test would
  // fail rather than pass unnoticed.
  expect(type && judgeSubmit(exercise, type.rules)).toBe(expected)
})
