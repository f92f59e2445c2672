/*
 * Checks which lines of a matching exercise are judged, and when a partner counts as right.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { match, type Entry } from './match'

const side = (...texts: string[]): Entry[] => texts.map((text) => ({ text }))
const pictured = (image: string): Entry => ({ text: 'x', media: { image } })

test.each([
  ['a hidden prompt keeps its line', side('a', ' ', 'c'), side('x', 'y', 'z'), [0, 2, 1], [true, false]],
  ['spare answers do not count', side('a'), side('x', 'y', 'z'), [0, 2, 1], [true]],
  ['nor does a prompt without an answer', side('a', 'b'), side('x'), [0], [true]],
  ['equal answers stand for each other', side('a', 'b'), side('x', '\\u0078'), [1, 0], [true, true]],
  ['unless their pictures differ', side('a', 'b'), [pictured('1.svg'), pictured('2.svg')], [1, 0], [false, false]],
])('%s', (_name, sideA, sideB, order, verdicts) => {
  expect(match.verdicts?.(exerciseItem('MATCH', { sideA, sideB }), order)).toEqual(verdicts)
})
