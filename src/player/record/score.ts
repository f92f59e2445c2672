import type { AssetContent } from '@records/content/asset-content'
import type { ExerciseRules } from '@/exercises/contract/contract'
import type { KeptAttempt } from '../session/visit'

/**
 * The score of each attempt, as text with two decimals. An answer found at the first of N attempts counts in full, at
 * every later one a further Nth less.
 */
export function attemptScores(
  exercise: AssetContent,
  rules: ExerciseRules,
  kept: KeptAttempt[],
  allowedAttempts: number,
): string[] {
  return kept.map(({ number, answer }) => {
    const weight = (allowedAttempts + 1 - number) / allowedAttempts
    return (weight * shareRight(exercise, rules, answer)).toFixed(2)
  })
}

/** How much of an answer is right, from 0 to 1; nothing where there is no key. */
function shareRight(exercise: AssetContent, rules: ExerciseRules, answer: unknown): number {
  const verdicts = rules.verdicts?.(exercise, answer) ?? []
  if (verdicts.length && verdicts.every(Boolean)) return 1
  const counted = rules.partialScore?.(exercise, answer)
  const { correct, total } = counted ?? { correct: verdicts.filter(Boolean).length, total: verdicts.length }
  return total ? correct / total : 0
}
