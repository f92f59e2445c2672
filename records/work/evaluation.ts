import { scoreOfRating } from './rating'
import type { AttemptOutcome, TeacherEvaluation } from './user-log'

/** A teacher's word on one item, or one on each of its words; nothing where it was left unrated. */
export type ItemRating = string | string[] | null

const sumOf = (ratings: unknown[]): number => ratings.reduce((sum: number, rating) => sum + itemScore(rating), 0)

/** An item with words scores their mean. */
const itemScore = (rating: unknown): number =>
  Array.isArray(rating) ? sumOf(rating) / (rating.length || 1) : scoreOfRating(rating)

/** From 0 to 1, unrounded. `totalQue` is the number of items that could be rated. */
export const genericScoreOf = (ratings: ItemRating[], totalQue: number): number =>
  totalQue ? sumOf(ratings) / totalQue : 0

const isPage = (entry: unknown) => typeof entry === 'object' && entry !== null && !Array.isArray(entry)

/** An attempt as its teacher leaves it. The learner's answers stay; only the pages of a book gain their scores. */
export function completedOutcome(
  outcome: AttemptOutcome,
  { genericScore, teacherEval, comments, teacherRec }: TeacherEvaluation & Pick<AttemptOutcome, 'genericScore'>,
): AttemptOutcome {
  const scored = (entry: object, place: number) =>
    isPage(entry) ? { ...entry, score: itemScore(teacherEval?.[place]) } : entry
  const userAnswer =
    outcome.userAnswer &&
    outcome.userAnswer.map((attempt, place) =>
      place === 0 && Array.isArray(attempt.ans) ? { ...attempt, ans: attempt.ans.map(scored) } : attempt,
    )
  return { ...outcome, userAnswer, genericScore, teacherEval, comments, teacherRec, isEvaluated: 'complete' }
}

const evaluated = ['genericScore', 'teacherEval', 'comments', 'teacherRec'] as const

/** Whether a teacher has said the same of both. */
export const isSameEvaluation = (one: AttemptOutcome, other: AttemptOutcome) =>
  evaluated.every((part) => JSON.stringify(one[part]) === JSON.stringify(other[part]))
