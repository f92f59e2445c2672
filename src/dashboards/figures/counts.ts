/*
 * Gathers the queries behind the dashboards' figures. Most go through `countRecords` with a
 * filter, while hours are summed by the `user-logs` service and rounded here. Figures about the
 * signed-in user take the uid from the session at the moment of the call.
 */
import { countRecords } from '@/api/count-records'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'
import { useSession } from '@/store/session'

const HOUR = 3_600_000

/**
 * A function rather than a constant, so that a change of user is noticed; undefined while nobody
 * is signed in.
 */
const me = () => useSession().auth.user?.uid
/**
 * An assignment that expires exactly at `at` still counts. The default is taken anew at each call.
 */
const notExpired = (at = new Date()) => ({ expiries: { $gte: at } })

/** Everybody in a role, also whoever may no longer sign in. */
export const countMembers = (role: 'trainer' | 'learner') => countRecords('user-profile', { role })

export const countActiveAccounts = (role: 'trainer' | 'learner') => countRecords('user-profile', { role, active: true })

/** Those that are active, and all. */
export const countAssignments = () =>
  Promise.all([countRecords('assignment', notExpired()), countRecords('assignment')])

export const countTasksMade = () => countRecords('tasks', { created_by: me(), isDeleted: false })

export const countAssignmentsMade = () =>
  countRecords('assignment', { created_by: me(), isDeleted: false, ...notExpired() })

/**
 * `activeAt` moves the moment at which an assignment must not have expired; without it that is
 * now.
 */
export const countAssignmentsGiven = (activeAt?: Date) =>
  countRecords('assignment', {
    learners: { $contains: { learners: [me()] } },
    isDeleted: false,
    ...notExpired(activeAt),
  })

/** Attempts that agree in these columns count once. */
const countAttempts = ($group: string[], query: Query) =>
  countRecords('user-logs', { verb: 'attemptAssignment', $group, ...query })

/**
 * Repeated attempts by one actor at the same context and target make one evaluation.
 */
const ONE_EVALUATION = ['context', 'actor', 'target']

/** Those that wait, and all. */
export async function countEvaluations($group = ONE_EVALUATION): Promise<[number, number]> {
  // Both counts use the same grouping, so that they can be added up.
  const countOf = (isEvaluated: string) => countAttempts($group, { outcome: { isEvaluated } })
  const [pending, complete] = await Promise.all([countOf('pending'), countOf('complete')])
  // With 3 pending and 5 complete the result is [3, 8].
  return [pending, pending + complete]
}

export const countWaitingAtOwnTasks = () =>
  countAttempts(ONE_EVALUATION, { outcome: { isEvaluated: 'pending' }, tasksBy: me() })

/**
 * Without `target` in the grouping, attempts that differ only in their target count once.
 */
export const countQuestionsAttempted = () => countAttempts(['context', 'actor'], { actor: me() })

/** An hour that has begun counts. */
async function hours(query: Query): Promise<number> {
  const { data } = await app.service('user-logs').find({ query })
  // An empty answer or a missing sum becomes 0 here; a sum of null becomes 0 through `Number`
  // below.
  const [{ sum = 0 } = {}] = data as { sum?: number | string | null }[]
  // The sum may come as text. 5,400,000 is one and a half hours and gives 2; exactly 3,600,000
  // gives 1.
  return Math.ceil(Number(sum) / HOUR)
}

/** `duration` is a number of days, or "all". */
export const hoursOfRole = (role: 'trainer' | 'learner', duration: string) =>
  hours({ type: role === 'trainer' ? 'sum_of_duration' : 'sum_of_learner_duration', duration })

export const ownHours = () => hours({ type: 'sum_of_duration', actor: me() })
