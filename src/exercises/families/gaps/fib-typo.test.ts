/*
 * Checks the verdicts and score of typed gaps, and how a marked text is cut into pieces. The
 * answer lists alone make the gaps to be judged, so the items of the first two tests can leave
 * their text empty.
 */
import { expect, test } from 'vitest'
import { exerciseItem } from '../../../../tests/client/exercise-item'
import { fibTypo } from './fib-typo'
import { piecesOf } from './gap-text'

const gap = (...values: string[]) => values.map((value) => ({ value, status: true }))

test.each([
  ['blanks around it', 'sat', ' sat ', 0, true],
  ['capitals where they do not matter', 'sat', ' SAT ', undefined, true],
  ['capitals where they matter', 'sat', 'SAT', 1, false],
  ['capitals under a flag in words', 'sat', 'SAT', 'true', true],
  ["a phone's apostrophe", "don't", 'don’t', 1, true],
  ['a twice escaped value', '\\u005cu0063afe', 'cafe', 0, true],
  ['a second accepted text', 'big', 'large', 0, true],
  ['a wrong word offered beside', 'big', 'small', 0, false],
])('%s', (_name, value, typed, case_sensitive, right) => {
  // One gap with two accepted texts and one wrong word, whose false status keeps it from being
  // accepted.
  const content = [{ text: '', answer: [[...gap(value, 'large'), { value: 'small', status: false }]] }]
  expect(fibTypo.verdicts?.(exerciseItem('FIB', content, { case_sensitive }), [[typed]])).toEqual([right])
})

test('in each item the gaps up to the first wrong one count', () => {
  const item = exerciseItem('FIB', [
    { text: '', answer: [gap('a'), gap('b'), gap('c')] },
    { text: '', answer: [[]] },
    { text: '', answer: [gap('d')] },
  ])
  // The first item gives 1, because c comes after the wrong x; the empty list is no gap and gives
  // 0; the last gives 1. The total still counts all 4 gaps.
  expect(fibTypo.partialScore?.(item, [['a', 'x', 'c'], [], ['d']])).toEqual({ correct: 2, total: 4 })
})

test('a gap is found by its number, however its marker and its lines were written', () => {
  const exact = '<span class="btn btn--small blue" id="btn_0_1" contenteditable="false">cat</span>'
  const loose = "<span contenteditable='false' id='btn_0_0'>The \\u0063at</span>"
  // Escapes are decoded before the cut. The div tags between the lines become one line break, and
  // those at both ends leave none.
  expect(piecesOf(`<div>${loose}&nbsp;and</div><div>the ${exact}.</div>`)).toEqual([
    { text: 'The cat', list: 0 },
    { text: ' and<br>the ' },
    { text: 'cat', list: 1 },
    { text: '.' },
  ])
})
