/*
 * Covers three things about options: how a press changes the choice, what a partly right choice
 * earns, and how an option without a stated answer is judged. Both items below are shared, and the
 * number of right options in them decides which behaviour applies.
 */
import { describe, expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { choose, comprehensionChoice, multiple } from './multiple'

/**
 * Just the second option is right: the string 'true' counts like the boolean, while '' and 'false'
 * do not.
 */
const oneAnswer = exerciseItem('MC', [{ answer: false }, { answer: 'true' }, { answer: '' }, { answer: 'false' }])
const twoAnswers = exerciseItem('MC', [{ answer: true }, { answer: true }, { answer: false }, { answer: false }])

describe('choosing', () => {
  test.each([
    ['one answer: the other choice goes', oneAnswer, [true, false, false, false], 1, [false, true, false, false]],
    [
      'one answer: a second press takes it back',
      oneAnswer,
      [false, true, false, false],
      1,
      [false, false, false, false],
    ],
    ['several answers: each for itself', twoAnswers, [true, false, false, false], 1, [true, true, false, false]],
  ])('%s', (_name, item, before, pressed, after) => {
    expect(choose(item, before, pressed)).toEqual(after)
  })
})

test.each([
  ['MC with one answer: nothing for a wrong choice', multiple, oneAnswer, [true, false, false, false], 0],
  ['MC with two answers: option by option', multiple, twoAnswers, [true, false, false, false], 3],
  ['comprehension: always option by option', comprehensionChoice, oneAnswer, [true, false, false, false], 2],
])('partly right, %s', (_name, rules, item, chosen, correct) => {
  // A partialScore of 0 is kept, since ?? falls through only when the rules have none.
  // Comprehension then counts its true verdicts: [false, false, true, true] gives 2.
  const verdicts = rules.verdicts?.(item, chosen) ?? []
  expect(rules.partialScore?.(item, chosen).correct ?? verdicts.filter(Boolean).length).toBe(correct)
})

test('an option without a stated answer is a wrong one, in the verdict and in the key', () => {
  expect(multiple.verdicts?.(oneAnswer, [false, true, false, false])).toEqual([true, true, true, true])
  // The key keeps the stored spelling, so 'true' stays a string, and '' becomes false.
  expect(multiple.key?.(oneAnswer)).toEqual([false, 'true', false, 'false'])
})
