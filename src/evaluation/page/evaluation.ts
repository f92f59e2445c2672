import { completedOutcome, genericScoreOf, type ItemRating } from '@records/work/evaluation'
import type { AttemptOutcome } from '@records/work/user-log'
import { answersOf, Obstacle } from '../attempt'

/** What there is to rate in an exercise. */
export interface Rateable {
  totalQue: number
  /** The length of the list of ratings: a book has an entry for every page, also for those that nobody reads aloud. */
  entries: number
}

export interface Evaluation {
  teacherEvalAns: ItemRating[]
  teacherComment: string
  teacherRecId?: string
}

export function evaluatedOutcome(
  outcome: AttemptOutcome,
  { totalQue, entries }: Rateable,
  { teacherEvalAns, teacherComment, teacherRecId }: Evaluation,
): AttemptOutcome {
  if (answersOf(outcome).length < entries) throw new Obstacle('The answers on record do not match this exercise.')
  const teacherEval = Array.from({ length: entries }, (_entry, place) => teacherEvalAns[place] || null)
  return completedOutcome(outcome, {
    genericScore: genericScoreOf(teacherEval, totalQue),
    teacherEval,
    comments: teacherComment.trim(),
    teacherRec: teacherRecId ?? null,
  })
}
