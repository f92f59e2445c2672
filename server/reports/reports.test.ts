/*
 * Starts one server with the demo school in the time zone Asia/Kolkata, gives it assignments and
 * logs of 2019 with known numbers, and asks the report services about them as different users. The
 * users are signed in first, since the records need their ids; after that the tests read the
 * shared data through `find` and `get`. All tests work on one database in the order in which they
 * stand. The later ones change the terms, delete a learner and move an assignment, so a test that
 * relies on all four learners has to come before the deletion.
 */
import type { Task } from '@records/work/task'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer, type TestClient } from '../../tests/server/test-server'
import { insertRecord } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { flyingAnimals } from '../demo/assets/choice/multiple-choice-flying-animals'
import { divisionId } from '../demo/demo-school'
import { storeDefinitions } from '../school/stored-definitions'

let server: Awaited<ReturnType<typeof startTestServer>>
/**
 * Signed-in clients by login name, without the part after the @.
 */
const as: Record<string, TestClient> = {}
/**
 * The uids of the same users by the same names, and under `site` the school's uid. It is empty
 * until `beforeAll` has run, so read it only inside tests and helpers.
 */
const ids: Record<string, string> = {}
const fourA = divisionId('IV', 'A')
/** March 2019 as a screen in India sends it. */
const march = { startDate: '2019-03-01T18:30:00.000Z', endDate: '2019-03-31T18:30:00.000Z' }

/**
 * The name has to be one that `beforeAll` signs in; for another the optional call gives undefined
 * instead of an error.
 */
const find = (who: string, service: string, query: object) => as[who]?.service(service).find({ query })
const get = (who: string, service: string, id: string, query = {}) => as[who]?.service(service).get(id, { query })
/**
 * The school is filled in for each record, and a `site_uuid` in the record itself would win, as it
 * is spread last.
 */
const add = (table: keyof typeof tables, record: object) =>
  insertRecord(server.database, tables[table], { site_uuid: ids.site, ...record })

/** The librarian, who has no other work in the demo school, gives it to Aarav, Diya and Zoya of IV-A and Kabir of IV-B. */
async function give(uid: string, tasks: Record<string, Task['data1']>, more = {}) {
  // The tasks and the assignment share these fields; `more` is spread last into the assignment and
  // so can override them there, as `isDeleted` does for Gone.
  const shared = { created_by: ids.staff1, estimated_time: 60, isDeleted: false }
  for (const [title, data1] of Object.entries(tasks)) {
    // Title and uid are the same, so that logs and expectations can name a task or an assignment
    // in plain words.
    await add('tasks', { ...shared, uid: title, title, data1, tasktype: data1.media ? 'media' : 'assets' })
  }
  // Open from 20 February to 10 April 2019, so a report for March finds it open throughout, while
  // one for May finds it over.
  await add('assignment', {
    ...shared,
    uid,
    title: uid,
    tasks: { tasks: Object.keys(tasks) },
    learners: { learners: [ids.learner1, ids.learner2, ids.learner3, ids.learner4] },
    commences: '2019-02-20T00:00:00Z',
    expiries: '2019-04-10T00:00:00Z',
    isexam: false,
    ...more,
  })
}

/** The school's terms, by their first days. */
const setTerms = (...days: string[]) =>
  storeDefinitions(server.database, String(ids.site), {
    academicTerm: days.map((start_date) => ({ id: '', name: '', start_date, end_date: start_date, active: false })),
  })

// The order matters: `give` needs the ids of staff1 and the learners, and the logs need the
// assignments' uids as their targets.
beforeAll(async () => {
  server = await startTestServer({ hosted: true, timeZone: 'Asia/Kolkata' })
  for (const name of [
    'learner1',
    'learner2',
    'learner3',
    'learner4',
    'parent1',
    'staff1',
    'trainer1',
    'trainer2',
    'incharge',
  ]) {
    const client = await server.signIn(`${name}@green`)
    as[name] = client
    ids[name] = client.session.user.uid
    ids.site = client.session.user.site_uuid
  }
  // The last start that is not after today counts, so the running term began on 5 March 2019; the
  // one of 2099 is still to come.
  await setTerms('2018-06-01', '2019-03-05', '2099-06-01')
  // Four contexts in this order: school/a, school/b, home/a and home/c. Exercise a stands in both
  // tasks and counts twice, so a mark for Unit is the points divided by 4.
  await give('Unit', { school: { exersices: ['a', 'b'] }, home: { exersices: ['a', 'c'] } })
  await give('Film', { film: { media: [{ uid: 'm', instruction: '', mediaType: 'video', mediaurl: '' }] } })
  await give('Gone', { gone: { exersices: ['a'] } }, { isDeleted: true })

  // Not in the order of time, as after a synchronisation.
  for (const [learner, target, taskID, assetId, time, genericScore, value = 'MC', isEvaluated = 'auto'] of [
    ['learner1', 'Unit', 'school', 'a', '03-01T00:10', 1],
    ['learner1', 'Unit', 'school', 'a', '02-28T23:50', 0],
    ['learner1', 'Unit', 'school', 'b', '03-31T23:50', 0.5, 'WS'],
    ['learner1', 'Unit', 'school', 'not in the task', '03-05T10:00', 1],
    ['learner1', 'Film', 'film', 'm', '03-05T10:00', 1, 'MediaAssignment'],
    ['learner1', 'Gone', 'gone', 'a', '03-05T10:00', 1],
    ['learner2', 'Unit', 'home', 'a', '02-25T10:00', 2 / 3, 'BINGO'],
    ['learner2', 'Unit', 'home', 'c', '04-01T00:10', null, 'REC', 'pending'],
  ] as const) {
    // Each attempt lasts 31 minutes, so the number of attempts counted can be read from a time:
    // 01:02 is two of them. The offset +05:30 makes the times India's own, and 1 March 00:10 is
    // still 28 February in UTC.
    await add('user_logs', {
      verb: 'attemptAssignment',
      actor: ids[learner],
      target,
      context: { taskID, assetId },
      outcome: { genericScore, isEvaluated, duration: 31 * 60_000, assetType: { value } },
      createdAt: `2019-${time}+05:30`,
    })
  }
})
afterAll(() => server.close())

// Aarav's newer attempt at school/a scores 1 and replaces the 0 of the night before, though it was
// stored first. With 0.5 for school/b he has 1.5 of 4, which is 37.5. The exercise that is not in
// the task adds nothing. Diya has 2/3 of 4, which is 16.67, as her pending attempt has no score
// yet.
test('the latest attempts make one mark, the same in every report', async () => {
  const user_uid = [ids.learner1, ids.learner2, ids.learner3]
  // Zoya is asked for too, but has attempted nothing and gets no row.
  expect(await find('staff1', 'assignment-overview', { assignmentUid: 'Unit', user_uid })).toEqual([
    { actor: ids.learner2, attemptedassets: 2, score: 16.67 },
    { actor: ids.learner1, attemptedassets: 2, score: 37.5 },
  ])
  // Here those without an attempt do have a row, with 0, and equal marks share a rank. The shares
  // of the two games are points and not percentages: 0.5 and 0.67.
  expect(
    await find('staff1', 'get-leader-board-data', { assignmentData: { uid: 'Unit' }, classId: 'all' }),
  ).toMatchObject([
    { rank: 1, name: 'Aarav Kulkarni', percentage: 37.5, cbt: 1, ws: 0.5, boggle: 0, evaluation: '' },
    { rank: 2, name: 'Diya Menon', percentage: 16.67, cbt: 0, ws: 0, boggle: 0.67, evaluation: 'pending' },
    { rank: 3, name: 'Kabir Bhatt', percentage: 0 },
    { rank: 3, name: 'Zoya Shaikh', percentage: 0 },
  ])
  // Gone is missing although Aarav attempted it, because a deleted assignment is in no report.
  expect(await find('staff1', 'learners-assignment-list', { learnerId: ids.learner1, $limit: 10 })).toMatchObject({
    total: 2,
    data: [
      { title: 'Unit', creator: 'Sunil Yadav', score: 37.5, totalAssets: 4, attemptAssets: 2 },
      { title: 'Film', score: 100, totalAssets: 1, attemptAssets: 1 },
    ],
  })
})

test('the heat map has a column for each exercise of each task, and a row for each learner of the class', async () => {
  // `get` lists the classes to choose from, and `find` below gives the map of one of them.
  const { classesList } = await get('staff1', 'get-heatmap-data', 'Unit')
  expect(classesList).toMatchObject([{ label: 'IV-A', value: fourA }, { label: 'IV-B' }])
  // The columns follow the order of the contexts, school before home. A y of -1 means no attempt,
  // while Diya's 0 at home/c is an attempt without a score; 2/3 becomes 67.
  const { finalData } = await find('staff1', 'get-heatmap-data', { assignmentId: 'Unit', classId: fourA })
  expect(finalData).toMatchObject([
    {
      name: 'Aarav Kulkarni',
      data: [{ y: 100 }, { y: 50 }, { y: -1, x: 'Q3', extra: 'a', taskID: 'home' }, { y: -1 }],
    },
    { name: 'Diya Menon', data: [{ y: -1 }, { y: -1 }, { y: 67 }, { y: 0 }] },
    { name: 'Zoya Shaikh', data: Array(4).fill({ y: -1 }) },
  ])
})

// Read as an instant, the start in `march` would be midnight of 2 March in India, yet the attempt
// of 1 March 00:10 has to count. Together with the one of 31 March 23:50 it makes Aarav's 01:02.
test('a month counts from its first minute to its last, for a class and for one learner alike', async () => {
  // Diya's attempts are of 25 February and 1 April. She therefore counts as having attempted the
  // work at some time, but not in March, and her usage is zero. Film is in neither of the two
  // reports here.
  const { learnersReportData } = await get('incharge', 'learners-report', fourA, { ...march, user_uid: [ids.staff1] })
  expect(learnersReportData).toMatchObject([
    { uid: ids.learner1, totalAssignments: 1, allAssignmentsAttempted: 1, attemptedAssignments: 1, usage: '01:02' },
    { uid: ids.learner2, totalAssignments: 1, allAssignmentsAttempted: 1, attemptedAssignments: 0, usage: '00:00' },
    { uid: ids.learner3, totalAssignments: 1, allAssignmentsAttempted: 0 },
  ])
  // The report for one learner takes its days in another notation and has to come to the same
  // 01:02.
  const asked = { learnerId: ids.learner1, user_id: ids.staff1, startDate: '01-Mar-19', endDate: '31-Mar-19' }
  expect(await find('incharge', 'learners-report', asked)).toEqual({
    FinalArray: [{ assignmentname: 'Unit', totalassets: 4, attemptedassets: 2, usage: '01:02' }],
  })
  // An end that cannot be read as a date is refused, not taken for an open period.
  await expect(find('incharge', 'learners-report', { ...asked, endDate: 'soon' })).rejects.toMatchObject({ code: 400 })
})

test('a class is ranked by the latest attempts of a period, whoever gave the work', async () => {
  // Unit and Film have five contexts together, so Diya's 2/3 gives 13.33. Of Aarav's attempts only
  // the 0 of 28 February 23:50 falls in the period, which puts him level with Zoya. The work was
  // given by staff1, and trainer1 sees it ranked all the same.
  const february = { filter: true, startDate: '2019-02-01', endDate: '2019-02-28' }
  expect((await get('trainer1', 'get-dashboard-learner-leaderboard-data', fourA, february)).data).toMatchObject([
    { rank: 1, name: { firstname: 'Diya' }, percentage: 13.33 },
    { rank: 2, name: { firstname: 'Aarav' }, percentage: 0 },
    { rank: 2, name: { firstname: 'Zoya' }, percentage: 0 },
  ])
})

test("a trainer's class report counts the own assignments, the in-charge's all; it is searched and paged", async () => {
  // The search runs across first and last name and ignores case: "V KULK" is the end of Aarav and
  // the start of Kulkarni.
  const aarav = async (who: string) => (await find(who, 'getclassreport', { class: fourA, searchby: 'V KULK' })).data[0]
  const [own, all] = [await aarav('trainer1'), await aarav('incharge')]
  // The difference of two is Unit and Film, both over, both attempted by Aarav and neither given
  // by trainer1.
  expect(all).toEqual({ ...own, expireAssignment: own.expireAssignment + 2, expireAttempted: own.expireAttempted + 2 })
  // Skipping two of three leaves one row, the lowest roll number, while the total still counts the
  // rows of all pages.
  expect(
    await find('incharge', 'getclassreport', { class: fourA, $sort: { roll_no: -1 }, $skip: 2, $limit: 2 }),
  ).toMatchObject({
    total: 3,
    data: [{ rollno: 1 }],
  })
})

test('what was over before the term began counts only where an earlier period is asked for', async () => {
  const totalIn = async (day: string) => {
    // One and the same day as start and end; an empty day names no period and leaves the report to
    // the running term.
    const asked = { startDate: day, endDate: day, user_uid: [ids.staff1] }
    return (await get('incharge', 'learners-report', fourA, asked)).learnersReportData[0].totalAssignments
  }
  const zoya = async () => {
    const [report] = (await find('incharge', 'getclassreport', { class: fourA, searchby: 'Zoya' })).data
    const { data } = await get('incharge', 'get-dashboard-learner-leaderboard-data', fourA)
    const place = data.find(({ name }: { name: { firstname: string } }) => name.firstname === 'Zoya')
    return { expired: report.expireAssignment, percentage: place.percentage }
  }
  // The day on which the librarian's work was over.
  await setTerms('2019-04-10')
  // The work ends on the term's first day and so still belongs to the term. It even counts when a
  // later day, 1 May, is asked for.
  const before = await zoya()
  expect(await totalIn('2019-05-01')).toBe(1)

  // Now the running term begins one day after the end. Unit and Film drop out, and Zoya's mark
  // rises because their five contexts, none of them attempted, leave her total.
  await setTerms('2019-04-10', '2019-04-11')
  const after = await zoya()
  expect(after.expired).toBe(before.expired - 2)
  expect(after.percentage).toBeGreaterThan(before.percentage)
  // Asking for 10 April itself brings Unit back; 1 May and no day at all do not.
  expect([await totalIn('2019-04-10'), await totalIn('2019-05-01'), await totalIn('')]).toEqual([1, 0, 0])
  // The terms are stored for the whole school, and the progress chart tested below has to begin on
  // 5 March again.
  await setTerms('2019-03-05')
})

test('the list is narrowed by class, and a parent finds nobody in it but the children', async () => {
  const unit = { assignmentName: { $iLike: '%unit%' }, created_by: [ids.staff1], $limit: 10 }
  const inClass = (division: string) =>
    find('incharge', 'get-assignment-filter', { ...unit, class: { $in: [division] } })
  // The class selects assignments, not learners: Kabir of IV-B is still among the four.
  expect((await inClass(fourA)).data).toMatchObject([{ totLearners: 4, attemptLearners: 2, tasktype: 'assets' }])
  expect((await inClass(divisionId('V', 'A'))).total).toBe(0)

  // For a parent the assignment's own list of learners is cut down to the children, and the counts
  // follow from it.
  expect((await find('parent1', 'get-assignment-filter', unit)).data).toMatchObject([
    { learners: { learners: [ids.learner1] }, totLearners: 1, attemptLearners: 1 },
  ])
  const everybody = { assignmentUid: 'Unit', user_uid: [ids.learner1, ids.learner2] }
  // Asking for another family's child is no error; that row is just left out.
  expect(await find('parent1', 'assignment-overview', everybody)).toMatchObject([{ actor: ids.learner1 }])
})

test("a trainer's time is counted on the school's own days, and a colleague learns only its total", async () => {
  const log = (verb: string, time: string, target: string | null, outcome: object, context?: unknown) =>
    add('user_logs', { actor: ids.trainer1, verb, target, outcome, context, createdAt: `2019-${time}+05:30` })
  // Ten minutes before March begins in India, so these 9000 ms are in none of the sums below.
  await log('task', '02-28T23:50', 'school', { duration: 9000 })
  await log('task', '03-01T00:10', 'school', { duration: 3_600_000 })
  await log('task', '03-01T09:00', 'school', { duration: 125_000 })
  // Of an evaluation only the duration of the new value counts: 60,000 and not 60,001.
  await log('evaluateAssignment', '03-01T10:00', 'Unit', {
    oldValue: { outcome: { duration: 1 } },
    newValue: { outcome: { duration: 60_000 } },
  })
  // The two course logs name their asset in different ways, as the whole context and as its
  // `assetId`; both have to count, 2000 + 3000.
  await log('courseView', '03-01T11:00', null, { duration: 2000 }, flyingAnimals.asset_uid)
  await log('courseView', '03-31T23:50', null, { duration: 3000 }, { assetId: flyingAnimals.asset_uid })

  const asked = { user_uid: [ids.trainer1], fromDate: march.startDate, toDate: march.endDate }
  // Tasks give 3,600,000 + 125,000 = 3,725,000; with 5000 for courses and 60,000 for evaluation
  // the total is 3,790,000.
  const times = { courseTime: 5000, taskTime: 3_725_000, assiTime: 0, evalTime: 60_000, totalTime: 3_790_000 }
  const usage = (who: string) => find(who, 'teacher-reports', { ...asked, reportType: 'teacherWise' })
  expect(await usage('trainer1')).toMatchObject([
    {
      ...times,
      detailData: [
        { date: '2019-03-01', taskTime: 3_725_000 },
        { date: '2019-03-31', totalTime: 3000 },
      ],
    },
  ])
  expect(await usage('trainer2')).toEqual([{ actor: ids.trainer1, ...times, detailData: [] }])
  // This total leaves evaluation out: 3,790,000 - 60,000 = 3,730,000 ms, or 01:02:10.
  expect(await find('incharge', 'teacherwise-usage', asked)).toMatchObject({
    totalsum: [{ name: { firstname: 'Kavita' }, ms: 3_730_000, to_char: '01:02:10' }],
    evaluation: [{ ms: 60_000, to_char: '00:01:00' }],
  })

  const day = (who: string) =>
    find(who, 'teacher-reports', { ...asked, reportType: 'dateWiseDetailReport', date: '2019-03-01' })
  expect(await day('incharge')).toEqual([
    { taskData: [{ title: 'school', sum: 3_725_000 }] },
    { assiData: [] },
    { courseData: [{ title: flyingAnimals.asset_name, sum: 2000 }] },
    { evalData: [{ title: 'Unit', sum: 60_000 }] },
  ])
  // For a colleague the four lists are there but empty; the request is not refused.
  expect(await day('trainer2')).toEqual([{ taskData: [] }, { assiData: [] }, { courseData: [] }, { evalData: [] }])
})

test("calendars count the logs of each day, and the progress chart adds up the learners' time of this term", async () => {
  // The attempt of 1 April 00:10 is still 31 March in UTC, so this also checks that days are the
  // school's own.
  expect(
    (await find('learner2', 'reports-all', { type: 'activityReport', actor: ids.learner2, year: 2019 })).data,
  ).toEqual([
    { createdat: '2019-02-25T12:00:00', count: 1 },
    { createdat: '2019-04-01T12:00:00', count: 1 },
  ])
  const [{ uid: role }] = (await find('trainer1', 'roles', { title: 'learner' })).data
  const { data } = await find('trainer1', 'reports-all', { type: 'assetDuration', role })
  // Three attempts of 31 minutes on 5 March make 93. Time counts here even for the deleted
  // assignment and for the exercise outside the task, unlike in the marks. Earlier days are before
  // the term.
  expect(data[0]).toEqual({ createdat: '2019-03-05', sum: 93 * 60_000 })
})

test('a learner who is deleted for good is counted nowhere', async () => {
  // Nothing restores Diya afterwards, so the test below runs without her.
  await as.incharge?.service('getUserData').patch(null, { status: false }, { query: { uid: [ids.learner2] } })
  const { data } = await find('staff1', 'get-assignment-filter', { assignmentName: 'Unit', $limit: 10 })
  expect(data).toMatchObject([{ totLearners: 3, attemptLearners: 1 }])
  const list = await find('staff1', 'get-assignment-by-status', { uid: 'Unit' })
  expect(list.data[0].learners.learners).toEqual([ids.learner1, ids.learner3, ids.learner4])
  const waiting = { verb: 'attemptAssignment', outcome: { isEvaluated: 'pending' }, target: 'Unit' }
  // Diya's attempt at home/c was waiting for evaluation and would match this query.
  expect((await find('staff1', 'user-logs', waiting)).data).toEqual([])
})

test('work whose start has been moved still counts in the class for whoever has begun it', async () => {
  const film = {
    context: { taskID: 'film', assetId: 'm' },
    outcome: { genericScore: 1, assetType: { value: 'MediaAssignment' } },
  }
  // Zoya needs points for what follows: a mark of 0 would stay 0 however small its total became.
  await add('user_logs', { verb: 'attemptAssignment', actor: ids.learner3, target: 'Film', ...film })
  const percentages = async (): Promise<Record<string, number>> => {
    const { data } = await get('incharge', 'get-dashboard-learner-leaderboard-data', fourA)
    return Object.fromEntries(
      data.map((row: { name: { firstname: string }; percentage: number }) => [row.name.firstname, row.percentage]),
    )
  }
  // Zoya is taken out, so that `atWork` holds those whose marks must stay as they are.
  const { Zoya = 0, ...atWork } = await percentages()
  // Unit now begins in the far future. It stays in Aarav's total because he has attempted it, but
  // leaves Zoya's, and her points are divided by four contexts fewer.
  await server.database.rows(
    sql`UPDATE assignment SET commences = '2098-01-01', expiries = '2099-01-01' WHERE uid = 'Unit'`,
  )
  const after = await percentages()
  expect(after).toMatchObject(atWork)
  expect(after.Zoya).toBeGreaterThan(Zoya)
})
