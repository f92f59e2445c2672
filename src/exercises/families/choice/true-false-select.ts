/*
 * Judges statements that come with two recordings by comparing strings. The answers of a pair are
 * folded into the same form in which a tick is kept, so verdicts, solution and key all rest on one
 * function. The review goes the other way and turns each logged tick back into the recording it
 * stood for.
 */
import type { AssetContent, Media } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, NOT_ATTEMPTED, option, textsIn, type ReviewPiece } from '@/exercises/review/review'

interface StatementWithSounds {
  text: string
  /** Two recordings, of which one fits. */
  collection?: { answer: boolean | 'true' | 'false'; media?: Media }[]
  media?: Media
}

export const statementsOf = rowsOf<StatementWithSounds>

/** How a tick on the first or the second recording is kept; "" = none. */
export const TICKS = ['true|false', 'false|true']

/**
 * Answers false and 'true' give "false|true", the second tick. A missing recording counts as
 * false.
 */
const keyOf = ({ collection }: StatementWithSounds) =>
  [0, 1].map((place) => isOn(collection?.[place]?.answer, [true, 'true'])).join('|')

export const soundOf = (statement: StatementWithSounds | undefined, place: number): string =>
  statement?.collection?.[place]?.media?.audio ?? ''

/**
 * An untouched statement holds "", which no key equals, so it is judged wrong.
 */
const verdicts = (item: AssetContent, ticks: string[]) =>
  statementsOf(item).map((statement, position) => keyOf(statement) === ticks[position])

function ticked(statement: StatementWithSounds, tick = ''): ReviewPiece {
  const place = TICKS.indexOf(tick)
  // Both "" and a text that is neither tick give -1 here.
  if (place < 0) return NOT_ATTEMPTED
  const sound = soundOf(statement, place)
  // Without audio the review names the recording by its number, counted from one: place 1 becomes
  // "Recording 2".
  return sound ? { sound } : `Recording ${place + 1}`
}

/** Each statement with two recordings: the learner ticks the one that fits. */
export const trueFalseSelect: ExerciseRules<string[]> = {
  blank: (item) => statementsOf(item).map(() => ''),
  isAnswered: (_item, ticks) => ticks.some((tick) => tick !== ''),
  verdicts,
  solution: (item) => statementsOf(item).map(keyOf),
  key: (item) => statementsOf(item).map(keyOf),
  review: byAttempt((item, ans) => {
    const ticks = textsIn(ans)
    const right = verdicts(item, ticks)
    return statementsOf(item).map((statement, position) =>
      option(position, ticked(statement, ticks[position]), { isRight: right[position] === true }),
    )
  }),
}
