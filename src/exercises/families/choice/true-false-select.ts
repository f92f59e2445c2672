import type { Media } from '@records/asset-content'
import { isOn } from '@records/is-on'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'

interface StatementWithSounds {
  text: string
  /** Two recordings, of which one fits. */
  collection: { answer: boolean | 'true' | 'false'; media: Media }[]
  media: Media
}

export const statementsOf = rowsOf<StatementWithSounds>

/** How a tick on the first or the second recording is kept; "" = none. */
export const TICKS = ['true|false', 'false|true'] as const

const keyOf = ({ collection }: StatementWithSounds) =>
  [0, 1].map((place) => isOn(collection[place]?.answer, [true, 'true'])).join('|')

/** Each statement with two recordings: the learner ticks the one that fits. */
export const trueFalseSelect: ExerciseRules<string[]> = {
  blank: (item) => statementsOf(item).map(() => ''),
  isAnswered: (_item, ticks) => ticks.some((tick) => tick !== ''),
  verdicts: (item, ticks) => statementsOf(item).map((statement, position) => keyOf(statement) === ticks[position]),
  solution: (item) => statementsOf(item).map(keyOf),
  key: (item) => statementsOf(item).map(keyOf),
}
