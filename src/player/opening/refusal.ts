/*
 * Decides whether a learner may open an assignment, and gives the sentence to show when not;
 * undefined lets the learner in. One check needs only the item at hand, the other asks the
 * user-logs service for the latest attempt.
 */
import { type AssignmentListItem, dayIsOver } from '@records/work/assignment-state'
import type { AttemptOutcome } from '@records/work/user-log'
import { app } from '@/api/server-client'
import { useSession } from '@/store/session'

type Opened = Pick<AssignmentListItem, 'expiries' | 'isexam' | 'tasktype' | 'assignmentperform'>

/** Why a learner may not open an assignment now; undefined when nothing is against it. */
export function refusalOf({ expiries, isexam, tasktype, assignmentperform }: Opened): string | undefined {
  if (dayIsOver()(expiries)) return 'Assignment expired!'
  if (!isexam || assignmentperform === 'new') return undefined
  // A media exam that is neither new nor pending may be opened again; any other exam is refused in
  // every state but new.
  if (tasktype === 'media') {
    return assignmentperform === 'pending' ? 'Exam Assignment can not be resume/restart.' : undefined
  }
  return assignmentperform === 'pending'
    ? 'You can not resume/ restart this exam.'
    : 'Exam Assignment can not be resume/restart.'
}

/** A book is read again and again, until a teacher has evaluated it. */
export async function refusalOfBook({ uid, tasktype, assignmentperform }: AssignmentListItem) {
  if (tasktype !== 'library' || assignmentperform !== 'finished') return undefined
  const actor = useSession().auth.user?.uid
  // Sorted newest first and cut to one, so only the latest attempt decides; without any log the
  // book stays open.
  const query = { actor, target: uid, verb: 'attemptAssignment', $sort: { createdAt: -1 }, $limit: 1 }
  const { data } = await app.service('user-logs').find({ query })
  const outcome = data[0]?.outcome as AttemptOutcome | undefined
  return outcome?.isEvaluated === 'complete' ? "Book is already evaluated so you can't attempt it now." : undefined
}
