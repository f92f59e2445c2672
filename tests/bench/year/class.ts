/*
 * Signs in a whole class and gives it a way to submit homework all at once, as the load or the
 * measured work of a bench. The assignment is looked up once at the start, so the timed part of a
 * Submit holds nothing but the creation of its log.
 */
import type { Assignment } from '@records/work/assignment'
import type { Task } from '@records/work/task'
import { signedInCalls } from '../../e2e/site-calls'
import { percentile, timed } from '../timing'
import { CLASS_SIZE } from './fill-year'
import { markedOutcome } from './logs'

export type Person = Awaited<ReturnType<typeof signedInCalls>>

/** The first class of the year, at its running homework. */
export async function signInClass(server: string) {
  const first = await signedInCalls(server, 'pupil1')
  const others = Array.from({ length: CLASS_SIZE - 1 }, (_, n) => signedInCalls(server, `pupil${n + 2}`))
  const pupils = [first, ...(await Promise.all(others))]
  const attempt = await attemptAtHomework(first)
  /** Answers how long all but the slowest three have waited. */
  const submitAll = async () =>
    percentile(95, await Promise.all(pupils.map(({ call }) => timed(() => call('create', 'user-logs', attempt())))))
  return { pupils, attempt, submitAll }
}

/**
 * Answers a function rather than a log: every call draws new ids, so that repeated Submits create
 * new logs instead of colliding with an earlier one.
 */
async function attemptAtHomework({ call }: Person) {
  const newest = await call('find', 'assignment', { $sort: { createdAt: -1 }, $limit: 1 })
  const { uid: target, tasks } = newest.data[0] as unknown as Assignment
  const task = (await call('find', 'tasks', { uid: tasks.tasks[0] })).data[0] as unknown as Task
  const context = { taskID: task.uid, assetId: task.data1.exersices?.[0] }
  const log = { verb: 'attemptAssignment', target, context, outcome: markedOutcome(1) }
  return () => ({ ...log, uid: crypto.randomUUID(), session_uid: crypto.randomUUID() })
}
