import { signedInCalls } from '../e2e/site-calls'
import { found } from './results'
import { aloneAndBeside, timed } from './timing'
import { type Person, signInClass } from './year/class'
import { divisions } from './year/fill-year'
import { expect, test } from './year/year'

test('Behind a year of records, every report', async ({ server }) => {
  test.setTimeout(180_000)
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
  const ask = ({ call }: Person, [service, query, id]: (typeof reports)[number]) =>
    id ? call('get', service, id, query) : call('find', service, query)

  const times: { service: string; ms: number }[] = []
  for (const reader of [incharge, teacher]) {
    for (const report of reports) times.push({ service: report[0], ms: await timed(() => ask(reader, report)) })
  }
  const slowest = times.reduce((one, other) => (other.ms > one.ms ? other : one))
  found(`the slowest first answer in ${slowest.ms.toFixed(0)} ms, ${slowest.service} (aim: 1000)`)
  expect(slowest.ms).toBeLessThan(1000)

  const { pupils, submitAll } = await signInClass(server)
  const { alone, beside } = await aloneAndBeside(async () => {
    for (const report of reports) await ask(incharge, report)
  }, submitAll)
  found(`60 Submits in ${alone.toFixed(0)} ms alone, ${beside.toFixed(0)} ms beside them (aim: twice)`)
  expect(beside).toBeLessThan(2 * alone)
  for (const { close } of [incharge, teacher, ...pupils]) close()
})
