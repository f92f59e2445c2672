/*
 * Checks where tiles lie after a drop, each case starting from the same board.
 */
import { expect, test } from 'vitest'
import { dropTile, type Board, type Gap } from './word-bank'

/**
 * Tiles 3 and 1 are in the bank, 0 and 2 in the gaps; each case must keep all four, each in one
 * place.
 */
const board: Board = { bank: [3, 1], gaps: [[0], [2]] }
const first: Gap = { item: 0, gap: 0 }

test.each([
  ['on a filled gap, the old tile goes to the end of the bank', 3, first, { bank: [1, 0], gaps: [[3], [2]] }],
  ['from gap to gap, the one it came from is empty', 2, first, { bank: [3, 1, 0], gaps: [[2], [null]] }],
  ['back on its own gap', 0, first, board],
  ['back to the bank', 0, 'bank' as const, { bank: [3, 1, 0], gaps: [[null], [2]] }],
])('a tile dropped %s', (_name, tile, target, after) => {
  expect(dropTile(board, tile, target)).toEqual(after)
})
