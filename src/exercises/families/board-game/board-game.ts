import type { AssetContent, Media } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { rowsOf, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, textIn } from '@/exercises/review/review'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

export interface Cell {
  /** Row and column, from 1: "2_3". */
  id: string
  column: number
  text: string
  answer: string
  media?: Media
}

export interface BoardShape {
  rows: number
  cols: number
  hasOneDie: boolean
}

type StoredRow = { cols?: { text?: string; answer?: string; media?: Media }[] }

export const cellId = (row: number, column: number) => `${row}_${column}`

/** Row by row, from the top. */
export const cellsOf = (item: AssetContent): Cell[][] =>
  rowsOf<StoredRow>(item).map(({ cols = [] }, above) =>
    cols.map(({ text, answer, media }, before) => ({
      id: cellId(above + 1, before + 1),
      column: before + 1,
      text: unescapeUnicode(text),
      answer: unescapeUnicode(answer),
      media,
    })),
  )

export function shapeOf(item: AssetContent): BoardShape {
  const { rows, cols, singledice } = item.content.epage.options.question ?? {}
  const cells = cellsOf(item)
  return {
    rows: Number(rows) || cells.length,
    cols: Number(cols) || (cells[0]?.length ?? 1),
    hasOneDie: isOn(singledice),
  }
}

/** The cell on which a token stands after so many steps; it goes through every row from left to right. */
export const cellAt = (steps: number, { cols }: BoardShape) => cellId(Math.ceil(steps / cols), steps % cols || cols)

/** An answer is what was written, and on which cell: "cat|2_3". */
export const answerOn = (cell: string, written: string) => `${written}|${cell}`

/** What was written may have bars of its own. */
export function partsOf(answer: string): { written: string; cell?: string } {
  const bar = answer.lastIndexOf('|')
  return bar < 0 ? { written: answer } : { written: answer.slice(0, bar), cell: answer.slice(bar + 1) }
}

function isRight(item: AssetContent, answer: string): boolean {
  const { written, cell } = partsOf(answer)
  return cellsOf(item).some((row) => row.some((landed) => landed.id === cell && landed.answer === written))
}

/** Dice choose a cell of the board, and its prompt is answered in writing, letter for letter. */
export const boardGame: ExerciseRules<string> = {
  blank: () => '',
  isAnswered: (_item, answer) => partsOf(answer).written !== '',
  canSubmit: unlessPresentation,
  asked: (item) => cellsOf(item).flat(),
  verdicts: (item, answer) => [isRight(item, answer)],
  solution: (item) => answerOn(cellId(1, 1), cellsOf(item)[0]?.[0]?.answer ?? ''),
  key: (item) => cellsOf(item).map((row) => row.map(({ answer }) => answer)),
  review: byAttempt((item, ans) => [
    { pieces: [partsOf(textIn(ans)).written, { isRight: isRight(item, textIn(ans)) }] },
  ]),
}
