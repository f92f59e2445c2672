/*
 * Turns lookups in the school into lists of service calls, each a tuple of service, query and
 * optional id, which are plain data until someone sends them. `everyReport` asks for roles,
 * trainers and the newest assignment first, because their uids go into the queries;
 * `schoolWideFigures` needs only the learner role. `ask` then sends one tuple in the name of a
 * person, and the shape of the tuple decides which method is called.
 */
import type { Person } from './class'
import { divisions } from './fill-year'

export type Report = [service: string, query: object, id?: unknown]

/** Every report as the screens ask for it, about the first class and its newest homework. */
export async function everyReport(incharge: Person, teacher: Person): Promise<Report[]> {
  // The two uids are told apart by position alone, so the sort matters: the role with the lower id
  // is taken for the trainer's.
  const { data: roles } = await incharge.call('find', 'roles', { title: ['Trainer', 'learner'], $sort: { id: 1 } })
  const [trainerRole, learnerRole] = roles.map(({ uid }) => uid)
  const { data: links } = await incharge.call('find', 'user-roles', { role_id: trainerRole })
  const user_uid = links.map(({ user_id }) => user_id)
  const page = { $limit: 10, $sort: { createdAt: -1 } }
  const { data: newest } = await teacher.call('find', 'assignment', page)
  // Without any assignment `uid` stays undefined and `learners` becomes an empty list, so the
  // tuples are still built, with gaps in them.
  const { uid, learners: { learners = [] } = {} } = (newest[0] ?? {}) as {
    uid?: string
    learners?: { learners?: string[] }
  }
  const [learnerId, classId] = [learners[0], divisions[0]]
  // Days are cut from UTC time: at 02:00 UTC on 10 March, 8 days back gives 2 March.
  const [today, yearAgo, lately] = [0, 365, 8].map((days) =>
    new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 10),
  )
  // The same two dates under both pairs of names, so that one object can be spread into each query
  // that needs a period.
  const period = { startDate: yearAgo, endDate: today, fromDate: yearAgo, toDate: today }

  return [
    ['get-assignment-filter', page],
    ['get-assignment-filter', { ...page, class: { $in: divisions } }],
    ['assignment-overview', { assignmentUid: uid, user_uid: learners }],
    ['user-logs', { verb: 'attemptAssignment', target: uid, actor: learnerId, $limit: -1 }],
    ['get-heatmap-data', {}, uid],
    ['get-heatmap-data', { assignmentId: uid, classId }],
    ['get-leader-board-data', { assignmentData: { uid }, classId: 'all' }],
    ['get-dashboard-learner-leaderboard-data', {}, classId],
    ['getclassreport', { class: classId, $limit: 10 }],
    ['learners-assignment-list', { ...page, learnerId }],
    ['learners-report', { ...period, user_uid }, classId],
    ['learners-report', { ...period, learnerId }],
    ['teacher-reports', { ...period, user_uid, reportType: 'teacherWise' }],
    ['teacher-reports', { user_uid, reportType: 'dateWiseDetailReport', date: lately }],
    ['teacherwise-usage', { ...period, user_uid }],
    ['reports-all', { type: 'assetDuration', role: learnerRole }],
    ['reports-all', { type: 'loginCount', role: learnerRole }],
  ]
}

/** Every count and sum over the whole school that a first page shows. */
export async function schoolWideFigures({ call }: Person): Promise<Report[]> {
  const role = (await call('find', 'roles', { title: 'learner' })).data[0]?.uid
  const attempts = { verb: 'attemptAssignment', $limit: 0 }
  return [
    ['user-roles', { role_id: role, $limit: 0 }],
    ['assignment', { $limit: 0 }],
    ['assignment', { expiries: { $gte: new Date().toISOString() }, $limit: 0 }],
    ...['pending', 'complete'].flatMap((isEvaluated): Report[] => [
      ['user-logs', { ...attempts, outcome: { isEvaluated }, $group: ['context', 'actor', 'target'] }],
      ['user-logs', { ...attempts, outcome: { isEvaluated }, $group: ['context', 'actor'] }],
    ]),
    ['user-logs', { type: 'sum_of_duration', duration: '30' }],
    ['user-logs', { type: 'sum_of_learner_duration', duration: '30' }],
    ['reports-all', { type: 'hodeActivityReport', role: null }],
    ['reports-all', { type: 'assetDuration', role }],
    ['reports-all', { type: 'loginCount', role }],
  ]
}

/**
 * An undefined id falls through to `find`: with no assignment, the first heatmap report is sent
 * that way instead of as a `get`.
 */
export const ask = ({ call }: Person, [service, query, id]: Report) =>
  id ? call('get', service, id, query) : call('find', service, query)
