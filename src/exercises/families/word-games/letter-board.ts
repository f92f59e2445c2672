import { replaced } from '@/exercises/widgets/replaced'
import { shuffled } from '@/exercises/widgets/shuffled'

export interface LetterTile {
  /** Tells equal letters apart, wherever they lie. */
  id: number
  letter: string
}

export interface Board {
  pool: LetterTile[]
  slots: (LetterTile | null)[]
  /** A tile that is placed stays in the pool, and can be placed again. */
  reusesTiles?: boolean
}

/** Milliseconds in which the last letter is seen in its place. */
export const BEFORE_CHECK = 200

/** The letters in a random order, and empty slots. */
export function newBoard(letters: string[], slots = letters.length): Board {
  return {
    pool: shuffled(letters.map((letter, id) => ({ id, letter }))),
    slots: Array.from({ length: slots }, () => null),
  }
}

/** The slot's letter goes to the end of the pool. */
export function takenBack(board: Board, slot: number): Board {
  const tile = board.slots[slot]
  const pool = tile && !board.reusesTiles ? [...board.pool, tile] : board.pool
  return { ...board, pool, slots: replaced(board.slots, slot, null) }
}

export function placed(board: Board, tile: LetterTile, slot: number): Board {
  const { pool, slots } = takenBack(board, slot)
  const left = board.reusesTiles ? pool : pool.filter(({ id }) => id !== tile.id)
  return { ...board, pool: left, slots: replaced(slots, slot, tile) }
}

/** The tile at another place in the pool. */
export function moved(board: Board, tile: LetterTile, place: number): Board {
  const others = board.pool.filter(({ id }) => id !== tile.id)
  return { ...board, pool: [...others.slice(0, place), tile, ...others.slice(place)] }
}

export const isFull = ({ slots }: Board): boolean => slots.every(Boolean)

/** What the slots spell; empty ones are skipped. */
export const spelled = ({ slots }: Board): string => slots.map((tile) => tile?.letter ?? '').join('')
