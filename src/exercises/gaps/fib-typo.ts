import { isOn } from '@records/is-on'
import type { ExerciseRules } from '../contract'
import { gapRules, type GapAnswer } from './gap-rules'

/** Phones type a curved apostrophe where the key has a straight one. */
const plain = (text: string) => text.trim().replace(/[‘’]/g, "'").replace(/[“”]/g, '"')

/** Gaps to type into: capital letters matter only where the exercise says so. */
export const fibTypo: ExerciseRules<GapAnswer> = {
  ...gapRules((item, given, right) => {
    const caseMatters = isOn(item.content.info.case_sensitive)
    return caseMatters ? plain(given) === plain(right) : plain(given).toLowerCase() === plain(right).toLowerCase()
  }),
  checkEvent: 'fib-typo-answer-attempt',
  resetEvent: 'reset-all-options-fibtypo',
}
