/*
 * Checks that a written answer counts only letter for letter on its own cell, and that a single
 * die moves the token under faked time and chance.
 */
import type { AssetContent } from '@records/content/asset-content'
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { boardGame } from './board-game'
import { useDice } from './dice'

vi.mock('@/api/server-client', () => ({}))

const options = { content: [{ cols: [{ answer: 'cat' }, { answer: 'he|she' }] }] }
const item: AssetContent = { content: { info: { asset_type_alias: 'BG' }, epage: { options } } }

test.each([
  ['cat|1_1', true],
  ['Cat|1_1', false],
  ['cat |1_1', false],
  ['cat|1_2', false],
  ['he|she|1_2', true],
  ['', false],
])('"%s" is right: %s', (answer, isRight) => {
  expect(boardGame.verdicts?.(item, answer)).toEqual([isRight])
})

test('the token goes row by row, and needs the exact number for the last cell', () => {
  vi.useFakeTimers()
  const dice = effectScope().run(() => useDice({ rows: 3, cols: 4, hasOneDie: true })) as ReturnType<typeof useDice>
  function roll(face: number) {
    // The middle of a face's share of the range avoids rounding at its edges: for face 4, 3.5 / 6
    // times 6 is 3.5, floored to 3, plus 1.
    vi.spyOn(Math, 'random').mockReturnValue((face - 0.5) / 6)
    dice.playGame()
    vi.runAllTimers()
    return [dice.token.value, dice.isMarked.value, dice.trail.value]
  }
  // After 4, 1 and 5 the token has come 10 of 12 steps. A 3 would make 13, so it stays unmarked; a
  // 2 ends exactly on 3_4.
  expect([4, 1, 5, 3, 2].map(roll)).toEqual([
    ['1_4', true, undefined],
    ['2_1', true, '1_4'],
    ['3_2', true, '2_1'],
    ['3_2', false, '3_2'],
    ['3_4', true, '3_2'],
  ])
  dice.restartGame()
  expect(roll(2)).toEqual(['1_2', true, undefined])
})
