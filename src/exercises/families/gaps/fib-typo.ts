import { isOn } from '@records/is-on'
import type { ExerciseRules } from '@/exercises/contract/contract'
import { isSameText } from '../typing/same-text'
import { gapRules, type GapAnswer } from './gap-rules'

/** Gaps to type into: capital letters matter only where the exercise says so. */
export const fibTypo: ExerciseRules<GapAnswer> = {
  ...gapRules((item, typed, right) =>
    isSameText(typed, right, { ignoreCase: !isOn(item.content.info.case_sensitive, [1, '1', true]) }),
  ),
  checkEvent: 'fib-typo-answer-attempt',
  resetEvent: 'reset-all-options-fibtypo',
}
