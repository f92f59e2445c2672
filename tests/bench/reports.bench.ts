import { signedInCalls } from '../e2e/site-calls'
import { found } from './results'
import { divisions } from './year/fill-year'
import { expect, test } from './year/year'

test('The slowest first answer of a report behind a year of records', async ({ server }) => {
  const [incharge, teacher] = [await signedInCalls(server, 'incharge'), await signedInCalls(server, 'teacher1')]
  const { data: roles } = await incharge.call('find', 'roles', { title: ['Trainer', 'learner'], $sort: { id: 1 } })
  const [trainerRole, learnerRole] = roles.map(({ uid }) => uid)
  const { data: links } = await incharge.call('find', 'user-roles', { role_id: trainerRole })
  const user_uid = links.map(({ user_id }) => user_id)
  const page = { $limit: 10, $sort: { createdAt: -1 } }
  const { data: newest } = await teacher.call('find', 'assignment', page)
  const { uid, learners: { learners = [] } = {} } = (newest[0] ?? {}) as {
    uid?: string
    learners?: { learners?: string[] }
  }
  const [learnerId, classId] = [learners[0], divisions[0]]
  const [today, yearAgo, lately] = [0, 365, 8].map((days) =>
    new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 10),
  )
  const period = { startDate: yearAgo, endDate: today, fromDate: yearAgo, toDate: today }

  const reports: [service: string, query: object, id?: unknown][] = [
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
  const times: { service: string; ms: number }[] = []
  for (const { call, close } of [incharge, teacher]) {
    for (const [service, query, id] of reports) {
      const start = performance.now()
      await (id ? call('get', service, id, query) : call('find', service, query))
      times.push({ service, ms: Math.round(performance.now() - start) })
    }
    close()
  }
  const slowest = times.reduce((one, other) => (other.ms > one.ms ? other : one))
  found(`${slowest.ms} ms (${slowest.service})`)
  expect(slowest.ms).toBeLessThan(1000)
})
