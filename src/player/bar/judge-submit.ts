import type { AssetContent } from '@records/asset-content'
import type { ExerciseRules } from '@/exercises/contract/contract'

/**
 * A press on Submit: is there an answer, or is the learner reminded that there is none? Some exercises leave an
 * unfinished answer without a word, but never an untouched one.
 */
export function judgeSubmit(exercise: AssetContent, rules: ExerciseRules): 'answered' | 'remind' | 'ignore' {
  const { user_answer } = exercise.content.epage.options
  const isUntouched = !user_answer || (Array.isArray(user_answer) && user_answer.length === 0)
  if (rules.isAnswered(exercise, isUntouched ? rules.blank(exercise) : user_answer)) return 'answered'
  return rules.refusesSilently && !isUntouched ? 'ignore' : 'remind'
}
