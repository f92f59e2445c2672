import type { AssetContent, Media } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { rowsOf, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, markedOption, textsIn } from '@/exercises/review/review'

interface Statement {
  text: string
  /** True when the first label is right. */
  answer: boolean | 'true' | 'false' | ''
  media?: Media
}

/** Per statement: true for the first label, false for the second, "" for none yet. */
export type Judgements = (boolean | '')[]

export const statementsOf = rowsOf<Statement>

const isFirstRight = (statement: Statement) => isOn(statement.answer, [true, 'true'])

const LABEL_PAIRS = ['True|False', 'Yes|No', 'Correct|Incorrect', 'Positive|Negative', 'On|Off', 'Valid|Invalid', '1|0']

/** The two labels: one of the fixed pairs by its number, or the author's own, joined by "|". */
export function labelsOf(item: AssetContent): [first: string, second: string] {
  const pair = String(item.content.info.state_pair ?? '')
  const [first, second] = (LABEL_PAIRS[Number(pair)] ?? pair).split('|')
  // A button without a label could not be understood.
  return first && second ? [first, second] : ['True', 'False']
}

const verdicts = (item: AssetContent, judgements: (boolean | string)[]) =>
  statementsOf(item).map((statement, position) => String(isFirstRight(statement)) === String(judgements[position]))

export const trueFalse: ExerciseRules<Judgements> = {
  blank: (item) => statementsOf(item).map(() => ''),
  isAnswered: (_item, judgements) => judgements.some((judgement) => judgement !== ''),
  refusesSilently: true,
  verdicts,
  solution: (item) => statementsOf(item).map(isFirstRight),
  key: (item) => statementsOf(item).map((statement) => statement.answer || false),
  review: byAttempt((item, ans) => {
    const right = verdicts(item, textsIn(ans))
    return statementsOf(item).map((row, position) => markedOption(position, String(isFirstRight(row)), right[position]))
  }),
  checkEvent: 'check-answer-attempt-true-false',
  resetEvent: 'reset-all-options-true-false',
}
