import type { Assignment } from './assignment'
import type { Task } from './task'

/** What an attempt is about: an exercise of a task, or a media task as a whole. */
export interface AttemptContext {
  taskID: string
  assetId?: string
}

/** An attempt and its place among the others. */
export interface AttemptAt {
  id: number
  createdAt: string
  context: AttemptContext
}

/** The tasks in the order played, whatever the order in which they were found. */
export function tasksInOrder<Found extends Pick<Task, 'uid'>>({ tasks }: Pick<Assignment, 'tasks'>, found: Found[]) {
  return tasks.tasks.flatMap((uid) => found.find((task) => task.uid === uid) ?? [])
}

/** All that there is to do in tasks, in order. Every count and score of an assignment goes by this list. */
export function contextsOf(tasks: Pick<Task, 'uid' | 'data1'>[]): AttemptContext[] {
  return tasks.flatMap(({ uid: taskID, data1 }) =>
    data1.media ? { taskID } : (data1.exersices ?? []).map((assetId) => ({ taskID, assetId })),
  )
}

/** For each context one learner's newest attempt, if any. Attempts at anything else do not count. */
export function latestAttempts<Attempt extends AttemptAt>(
  contexts: AttemptContext[],
  attempts: Attempt[],
): (Attempt | undefined)[] {
  const latest = new Map<string, Attempt>()
  for (const attempt of attempts) {
    const key = keyOf(attempt.context)
    latest.set(key, newer(latest.get(key), attempt))
  }
  return contexts.map((context) => latest.get(keyOf(context)))
}

/** Synchronised records may have come in another order than they were written. */
export function newer<Attempt extends AttemptAt>(one: Attempt | undefined, other: Attempt): Attempt {
  const isNewer = one && (one.createdAt === other.createdAt ? one.id > other.id : one.createdAt > other.createdAt)
  return isNewer ? one : other
}

/** Two decimals, halves up, also where adding has left a sum a hair below the half. */
export const roundedPoints = (points: number) => Math.round(points * 100 + 1e-6) / 100

/** Points out of a total, with two decimals. */
export const percentOf = (points: number, total: number) => (total ? roundedPoints((points / total) * 100) : 0)

const keyOf = ({ taskID, assetId }: AttemptContext) => `${taskID} ${assetId}`
