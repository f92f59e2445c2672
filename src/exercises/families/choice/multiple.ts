import type { AssetContent, Media } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import { rowsOf, unlessPresentation, type ExerciseRules } from '@/exercises/contract/contract'
import { byAttempt, listIn, markedOption } from '@/exercises/review/review'

interface Option {
  text: string
  answer: boolean | 'true' | 'false' | ''
  media?: Media
}

export const optionsOf = rowsOf<Option>

const isRight = (option: Option) => isOn(option.answer, [true, 'true'])

/** With one right option the learner picks one; with more, as many as wanted. */
export const hasOneAnswer = (item: AssetContent) => optionsOf(item).filter(isRight).length <= 1

/** The choice after a press on an option: a second press takes it back. */
export function choose(item: AssetContent, chosen: boolean[], pressed: number): boolean[] {
  const single = hasOneAnswer(item)
  return chosen.map((was, position) => (position === pressed ? !was : was && !single))
}

const verdicts = (item: AssetContent, chosen: boolean[]) =>
  optionsOf(item).map((option, position) => isRight(option) === chosen[position])

/** Comprehension questions with options; a partly right choice counts option by option. */
export const comprehensionChoice: ExerciseRules<boolean[]> = {
  blank: (item) => optionsOf(item).map(() => false),
  isAnswered: (_item, chosen) => chosen.some(Boolean),
  refusesSilently: true,
  verdicts,
  solution: (item) => optionsOf(item).map(isRight),
  key: (item) => optionsOf(item).map((option) => option.answer || false),
  review: byAttempt((item, ans) => {
    const right = verdicts(
      item,
      optionsOf(item).map((_option, position) => isOn(listIn(ans)[position])),
    )
    return optionsOf(item).map((option, position) => markedOption(position, String(isRight(option)), right[position]))
  }),
}

/** Multiple choice: where one option is right, a wrong choice counts nothing. */
export const multiple: ExerciseRules<boolean[]> = {
  ...comprehensionChoice,
  refusesSilently: false,
  canSubmit: unlessPresentation,
  partialScore(item, chosen) {
    const right = verdicts(item, chosen)
    return { correct: hasOneAnswer(item) ? 0 : right.filter(Boolean).length, total: right.length }
  },
}
