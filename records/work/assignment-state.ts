import type { Assignment } from './assignment'
import { type AttemptAt, type AttemptContext, latestAttempts, newer } from './attempts'
import type { Task } from './task'

/** How far a learner has come with an assignment. All but the first are of a sitting that can go on. */
export interface Progress {
  assignmentperform: 'new' | 'pending' | 'finished'
  /** The exercise attempted last; a media task has no asset. */
  lasttaskuid?: string
  lastassetuid?: string
  /** The sitting: `session_uid` of its records. */
  sessionuidval?: string
  /** The places, from 0, of the exercises that it lacks, in the order in which it goes on. */
  toDo?: number[]
  /** The first of them, for pages that were opened before the last update. */
  resumeat?: number
}

/** A row of the assignment lists; only a learner has progress. */
export interface AssignmentListItem extends Assignment, Partial<Progress> {
  /** Full name of whoever made the assignment. */
  teachername: string
  totalAssets: number
  /** By the learner, in whichever sitting. */
  attemptedAssets?: number
  /** All tasks of an assignment are of one type. */
  tasktype: Task['tasktype']
}

export type AssignmentTab = 'new' | 'pending' | 'finished' | 'expired'

/** A learner's newest sitting decides, however much was done in earlier ones. */
export function progressOf(
  contexts: AttemptContext[],
  attempts: (AttemptAt & { session_uid: string | null })[],
): Progress {
  const last = latestAttempts(contexts, attempts).reduce((one, other) => (other ? newer(one, other) : one), undefined)
  if (!last?.session_uid) return { assignmentperform: 'new' }
  const { session_uid, context } = last
  const sitting = latestAttempts(
    contexts,
    attempts.filter((attempt) => attempt.session_uid === session_uid),
  )
  const passedOver = sitting.flatMap((attempt, place) => (attempt ? [] : place))
  if (!passedOver.length) return { assignmentperform: 'finished' }
  const isAhead = (place: number) => place > sitting.indexOf(last)
  // After the last of all, what was passed over is still to be done.
  const toDo = [...passedOver.filter(isAhead), ...passedOver.filter((place) => !isAhead(place))]
  return {
    assignmentperform: 'pending',
    lasttaskuid: context.taskID,
    lastassetuid: context.assetId,
    sessionuidval: session_uid,
    toDo,
    resumeat: toDo[0],
  }
}

/** The one tab in which a learner finds an assignment. */
export function tabOf({ assignmentperform = 'new' }: Partial<Progress>, isExpired: boolean): AssignmentTab {
  return isExpired && assignmentperform !== 'finished' ? 'expired' : assignmentperform
}

/** Tells of an instant whether its whole day is over: in this device's time zone, or in the one named. */
export function dayIsOver(timeZone?: string, now = new Date()): (instant: string) => boolean {
  const { format } = new Intl.DateTimeFormat('sv-SE', { timeZone })
  const today = format(now)
  return (instant) => format(new Date(instant)) < today
}
