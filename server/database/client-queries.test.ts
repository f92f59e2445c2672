/*
 * Sends client queries through the services of a test server, as one signed-in user, and checks
 * which rows come back, in what shape, and which queries are refused. The rows are written once
 * before all cases, and the tables of cases name the expected ones by number. The order of the
 * tests matters: the last two add logs of their own, which conditions such as a null target or a
 * recent date would find as well.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { MOST_ROWS } from './bounds'
import { insertRecord } from './records'
import { sql } from './sql'
import { tables } from './tables'

let school: Awaited<ReturnType<typeof startTestServer>>
let incharge: Awaited<ReturnType<typeof school.signIn>>

/** One learner's way through a task and a film, and a second learner who waits for marks. */
const logs = [
  {
    actor: 'aarav',
    target: 'week 1',
    context: { taskID: 'animals', assetId: 'cat' },
    outcome: { isEvaluated: 'auto' },
  },
  {
    actor: 'aarav',
    target: 'week 1',
    context: { taskID: 'animals', assetId: 'dog' },
    outcome: { isEvaluated: 'pending' },
  },
  {
    actor: 'diya',
    target: 'week 1',
    context: { taskID: 'animals', assetId: 'dog' },
    outcome: { isEvaluated: 'pending' },
  },
  {
    actor: 'aarav',
    target: 'week 1',
    context: { taskID: 'animals', assetId: 'cat' },
    outcome: { isEvaluated: 'auto' },
  },
  {
    actor: 'aarav',
    target: '',
    context: { taskID: 'film', assetId: 'medium 1' },
    outcome: { isEvaluated: 'auto', assetType: { value: 'MediaAssignment' } },
  },
  { actor: 'diya', target: null, context: 'cat', outcome: null },
]

beforeAll(async () => {
  school = await startTestServer()
  incharge = await school.signIn('incharge@green')
  const { site_uuid } = incharge.session.user
  // Logs that the site already has would turn up in the results and totals below.
  await school.database.rows(sql`DELETE FROM user_logs WHERE site_uuid = ${site_uuid}`)
  for (const [index, log] of logs.entries()) {
    // The first log is the newest, as after a synchronisation.
    const at = `2026-03-0${9 - index}T10:00:00.000Z`
    // The one log without an outcome becomes a visit, which keeps it out of the attempts counted
    // further down.
    const verb = log.outcome ? 'attemptAssignment' : 'courseView'
    const record = { id: index + 1, uid: `log ${index + 1}`, verb, site_uuid, createdAt: at, updatedAt: at, ...log }
    await insertRecord(school.database, tables.user_logs, record)
  }
  // The names hold the wildcards % and _ as plain characters, and school_10_a begins with the same
  // letters as school_1 without belonging to it.
  for (const [index, [firstname, lastname, belongs_to, roll_no]] of [
    ['Zoya', 'khan', 'school_1_a', 2],
    ['Adam', 'Khan', 'school_1_a', 10],
    ['50%', 'Off_er', 'school_1', 0],
    ['Ravi', 'Menon', 'school_10_a', 1],
  ].entries()) {
    const record = { user_uid: `person ${index + 1}`, name: { firstname, lastname }, belongs_to, roll_no, site_uuid }
    // The shared gr_no sets these four apart from the profiles that the test server has of its
    // own.
    await insertRecord(school.database, tables.user_profile, { ...record, gr_no: 'query' })
  }
})
afterAll(() => school.close())

// Null and the empty text are different targets, and `$ne: ''` leaves out null too. A context
// given alone matches by the entries it names; in an `$in` list it must match as a whole, so {
// taskID: 'animals' } finds nothing there, while the film is known by its taskID alone. 15:30 at
// +05:30 is 10:00 UTC on 8 March, exactly the time of log 2, which `$gte` includes.
test.each<[query: object, ids: number[]]>([
  [{ actor: 'diya' }, [3, 6]],
  [{ actor: ['aarav', 'aarav'], target: 'week 1' }, [1, 2, 4]],
  [{ actor: { $in: [] } }, []],
  [{ target: null }, [6]],
  [{ target: '' }, [5]],
  [{ target: { $ne: null } }, [1, 2, 3, 4, 5]],
  [{ target: { $ne: '' } }, [1, 2, 3, 4]],
  [{ context: { assetId: 'dog' }, outcome: { isEvaluated: 'pending' } }, [2, 3]],
  [{ context: { taskID: 'film' } }, [5]],
  [{ context: 'cat' }, [6]],
  [{ context: { $in: [{ assetId: 'dog', taskID: 'animals' }] } }, [2, 3]],
  [{ context: { $in: [{ taskID: 'film' }, { taskID: 'animals' }] } }, [5]],
  [{ createdAt: { $gte: '2026-03-08T15:30:00+05:30' } }, [1, 2]],
  [{ $or: [{ actor: 'diya' }, { target: '' }] }, [3, 5, 6]],
  [{ id: '4' }, [4]],
])('finds the logs with %j', async (query, ids) => {
  const page = await incharge.service('user-logs').find({ query: { ...query, $sort: { id: 1 } } })
  expect(page.data.map(({ id }: { id: number }) => id)).toEqual(ids)
  expect(page.total).toBe(ids.length)
})

// Only the outer % signs are wildcards: '%0%%' looks for "0%" and '%_%' for a real underscore.
// 'school_1%' finds the school and its classes, but not school_10_a. Sorting by name goes by last
// name and then first name in lower case, so Adam Khan comes before Zoya khan.
test.each<[query: object, people: number[]]>([
  [{ name: { $or: [{ firstname: { $iLike: '%AD%' } }, { lastname: { $iLike: '%men%' } }] } }, [2, 4]],
  [{ name: { $or: [{ firstname: { $iLike: '%0%%' } }] } }, [3]],
  [{ name: { $or: [{ lastname: { $iLike: '%_%' } }] } }, [3]],
  [{ belongs_to: { $like: 'school_1%' } }, [1, 2, 3]],
  [{ roll_no: '2' }, [1]],
  [{ $sort: { name: 1 } }, [2, 1, 4, 3]],
  [{ $sort: { roll_no: -1 } }, [2, 1, 4, 3]],
])('finds the people with %j', async (query, people) => {
  const rows = await incharge.service('user-profile').find({ query: { ...query, gr_no: 'query', $limit: -1 } })
  // "person " has seven characters, so what follows is the number.
  expect(rows.map(({ user_uid }: { user_uid: string }) => Number(user_uid.slice(7)))).toEqual(people)
})

/**
 * Finds logs 1 to 4: the film has an empty target, and the visit another verb.
 */
const attempts = { verb: 'attemptAssignment', target: 'week 1' }

// A page beyond the end is empty, so its total of 4 must be counted separately. Unknown columns in
// `$select` are dropped, and `$sort` ignores case. `$max: 'id'` means the id of the newest log: of
// logs 1 and 4, which share a context, it gives 1, because ids and dates run in opposite
// directions here.
test.each<[query: object, answer: unknown]>([
  [{ ...attempts, $limit: 0 }, { total: 4 }],
  [
    { ...attempts, $select: ['id'], $limit: 1 },
    { total: 4, limit: 1, skip: 0, data: [{ id: 1 }] },
  ],
  [
    { ...attempts, $select: ['id'], $limit: 2, $skip: 9 },
    { total: 4, limit: 2, skip: 9, data: [] },
  ],
  [
    { ...attempts, $select: ['id', 'password'], $limit: -1, $sort: { createdat: 1 } },
    [4, 3, 2, 1].map((id) => ({ id })),
  ],
  [{ ...attempts, $distinct: 'actor', $limit: -1 }, [{ Target: 'aarav' }, { Target: 'diya' }]],
  [
    { ...attempts, actor: 'aarav', $group: 'context', $max: 'id', $limit: -1 },
    [
      { context: { taskID: 'animals', assetId: 'cat' }, maxId: 1 },
      { context: { taskID: 'animals', assetId: 'dog' }, maxId: 2 },
    ],
  ],
  [{ target: '', $group: ['context', 'actor'], $limit: -1 }, [{ context: { taskID: 'film' }, actor: 'aarav' }]],
])('answers %j', async (query, answer) => {
  expect(await incharge.service('user-logs').find({ query })).toEqual(answer)
})

// `constructor` is a name that every plain object inherits, so it must not pass for a column. An
// `$or` of 30 weighs 31 in checkConditions, 1 for itself and 30 for its members, where 24 are
// allowed.
test.each<object>([
  { password: 'x' },
  { actor: { $regex: '.*' } },
  { 'actor" OR TRUE --': 'x' },
  { constructor: 'x' },
  { $sort: { 'id; DROP TABLE users': 1 } },
  { $group: 'password' },
  { id: 'many' },
  { createdAt: { $gt: 'soon' } },
  { $limit: -2 },
  { $or: Array(30).fill({ actor: { $iLike: '%a%' } }) },
  { outcome: { $or: Array(30).fill('a') } },
  { outcome: { userAnswer: { $iLike: '%a%' } } },
  { actor: { $iLike: `%${'a'.repeat(1000)}%` } },
])('refuses %j', async (query) => {
  await expect(incharge.service('user-logs').find({ query })).rejects.toMatchObject({ code: 400 })
})

test('a list or a log may name the whole school, but not many times more', async () => {
  const logs = incharge.service('user-logs')
  // Random ids match nobody. 5,000 of them are 180,000 characters, within both limits of
  // checkQuerySize; 50,000 exceed the 20,000 values.
  const people = (length: number) => Array.from({ length }, () => crypto.randomUUID())
  expect(await logs.find({ query: { actor: { $in: people(5000) }, $limit: 0 } })).toEqual({ total: 0 })
  await expect(logs.find({ query: { actor: people(50_000) } })).rejects.toThrow('A query may name')

  const passout = (length: number) => {
    // Each learner brings at least 1,036 characters, so 4,100 of them make 4,247,600, just above
    // the 4,194,304 that a log may have.
    const oldValue = people(length).map((user_uid) => ({ user_uid, profile: 'x'.repeat(1000) }))
    return { verb: 'passout', outcome: { action: 'learners', value: { oldValue, newValue: '' } } }
  }
  await logs.create(passout(1500))
  const { site_uuid } = incharge.session.user
  const tooLarge = insertRecord(school.database, tables.user_logs, { ...passout(4_100), site_uuid })
  await expect(tooLarge).rejects.toThrow('A record may have up to 4 MB')
})

test('a list that is too long is refused, never cut', async () => {
  // generate_series includes both ends, so this adds one row more than MOST_ROWS.
  await school.database.rows(sql`
    INSERT INTO user_logs (site_uuid, verb)
    SELECT ${incharge.session.user.site_uuid}, 'logout' FROM generate_series(0, ${MOST_ROWS}::integer)`)
  const find = (query: object) => incharge.service('user-logs').find({ query: { verb: 'logout', ...query } })
  await expect(find({ $limit: -1 })).rejects.toMatchObject({ code: 400 })
  // A single selected column makes the query narrow, which raises the limit from 20,000 to 100,000
  // rows.
  expect(await find({ $limit: -1, $select: ['actor'] })).toHaveLength(MOST_ROWS + 1)
  // A page holds at most 5,000 rows whatever is asked, yet its total still counts them all.
  expect(await find({ $limit: 6000, $select: ['actor'] })).toMatchObject({ total: MOST_ROWS + 1 })
})
