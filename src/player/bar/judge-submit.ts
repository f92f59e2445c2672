import type { AssetContent } from '@records/content/asset-content'
import type { ExerciseRules } from '@/exercises/contract/contract'
import { answerOf, isUntouched } from '../session/answer-of'

/**
 * A press on Submit: is there an answer, or is the learner reminded that there is none? Some exercises leave an
 * unfinished answer without a word, but never an untouched one.
 */
export function judgeSubmit(exercise: AssetContent, rules: ExerciseRules): 'answered' | 'remind' | 'ignore' {
  if (rules.isAnswered(exercise, answerOf(exercise, rules))) return 'answered'
  return rules.refusesSilently && !isUntouched(exercise) ? 'ignore' : 'remind'
}
