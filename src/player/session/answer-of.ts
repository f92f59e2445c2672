import type { AssetContent } from '@records/content/asset-content'
import type { ExerciseRules } from '@/exercises/contract/contract'

export function isUntouched({ content }: AssetContent): boolean {
  const { user_answer } = content.epage.options
  return !user_answer || (Array.isArray(user_answer) && user_answer.length === 0)
}

/** The answer as it stands, in the shape of its type also before the learner has done anything. */
export const answerOf = (exercise: AssetContent, rules: ExerciseRules): unknown =>
  isUntouched(exercise) ? rules.blank(exercise) : exercise.content.epage.options.user_answer
