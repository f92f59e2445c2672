/*
 * Checks against one running server who gets which rows, which columns, and which refusals. The
 * setup signs people of two schools in and stores rows for both, and it collects the uids and row
 * ids that the cases need in `ids`. A table of cases gathered from other files then compares each
 * call with a row count or an error code. The tests after it look at columns and at what one
 * school can cause in another. They share the database and change it, so their order matters: the
 * table does its counting before the later ones add copies of rows.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Ids, Refusal } from '../../tests/server/refusal'
import { startTestServer, type TestClient } from '../../tests/server/test-server'
import { insertRecord } from '../database/records'
import { column, json, sql } from '../database/sql'
import { tables } from '../database/tables'
import { askingPolitely } from '../demo/assets/choice/multiple-choice-asking-politely'

let server: Awaited<ReturnType<typeof startTestServer>>
const clients: Record<string, TestClient> = {}
const ids: Ids = {}

beforeAll(async () => {
  server = await startTestServer({ hosted: true })
  const { database } = server
  // These sign-ins must come before the rows below are stored, because their owners and learners
  // are taken from `ids`.
  for (const name of ['learner1', 'learner2', 'trainer1', 'trainer2', 'staff1', 'parent1', 'incharge', 'admin']) {
    const client = await server.signIn(`${name}@green`)
    clients[name] = client
    ids[name] = client.session.user.uid
    ids.green = client.session.user.site_uuid
  }
  clients.nobody = server.connect()
  const inBlue = await server.signIn('incharge@blue')
  clients.inBlue = inBlue
  ids.inBlue = inBlue.session.user.uid
  ids.blue = inBlue.session.user.site_uuid

  // One learner's worth of data in each school, built alike, so that a case can ask for a row of
  // the caller's own school and for its twin in the other.
  for (const [name, site_uuid] of [
    ['learner2', ids.green],
    ['inBlue', ids.blue],
  ] as const) {
    const owner = { site_uuid, created_by: name === 'inBlue' ? ids.inBlue : ids.trainer2 }
    const log = {
      verb: 'attemptAssignment',
      target: 'week 1',
      context: { assetId: 'cat' },
      session_uid: 'sitting',
      outcome: {},
    }
    const { id } = await insertRecord<{ id: number }>(database, tables.user_logs, {
      ...log,
      site_uuid,
      actor: ids[name],
    })
    ids[`log of ${name}`] = id
    const task = { title: 'Animals', tasktype: 'assets', data1: {}, estimated_time: 60, isDeleted: false }
    await insertRecord(database, tables.tasks, { ...owner, ...task, uid: `task for ${name}` })
    await insertRecord(database, tables.assignment, {
      ...owner,
      title: 'Animals',
      uid: `assignment for ${name}`,
      tasks: { tasks: [`task for ${name}`] },
      learners: { learners: [ids[name]] },
      commences: '2026-01-01T00:00:00Z',
      expiries: '2099-01-01T00:00:00Z',
      estimated_time: 60,
      isexam: false,
      isDeleted: false,
    })
    // The fallback covers an update that matches no profile: both ids are then 0 instead of the
    // destructuring throwing.
    const [{ profile, account } = { profile: 0, account: 0 }] = await database.rows<
      Record<'profile' | 'account', number>
    >(sql`
      UPDATE user_profile SET address = '{"city": "Nashik"}' WHERE user_uid = ${ids[name]}
      RETURNING id AS profile, (SELECT id FROM users WHERE uid = user_uid) AS account`)
    ids[`profile of ${name}`] = profile
    ids[`account of ${name}`] = account
  }
  // The address has to be stored for real. Otherwise the nulls that learner1 and trainer2 are
  // expected to get below would prove nothing.
  await database.rows(sql`
    UPDATE user_profile SET address = '{"city": "Nashik"}', contact_details = '{"cdetails": {"phone": ["9876543210"]}}'
    WHERE user_uid = ${ids.trainer1}`)
  await database.rows(sql`UPDATE users SET passcode = 'of the admin' WHERE uid = ${ids.admin}`)

  // An exam that begins in 2098, so for learner1 it is assigned but not yet open at the time of
  // the test.
  const exam = { site_uuid: ids.green, created_by: ids.trainer1, title: 'Exam', estimated_time: 60, isDeleted: false }
  await insertRecord(database, tables.tasks, {
    ...exam,
    uid: 'task to come',
    tasktype: 'assets',
    data1: { exersices: [askingPolitely.asset_uid] },
  })
  await insertRecord(database, tables.assignment, {
    ...exam,
    uid: 'exam to come',
    isexam: true,
    tasks: { tasks: ['task to come'] },
    learners: { learners: [ids.learner1] },
    commences: '2098-01-01T00:00:00Z',
    expiries: '2099-01-01T00:00:00Z',
  })
})
afterAll(() => server.close())

/**
 * Loaded eagerly, since `test.each` needs the whole list while the tests are still being
 * collected. A further file in that folder joins by exporting `refusals`.
 */
const rooms = import.meta.glob<Refusal[]>('../../tests/server/refusals/*.ts', { eager: true, import: 'refusals' })

// At collection `ids` is still empty, so a case holds a function for its arguments, and that is
// called here, after the setup has filled `ids`.
test.each(Object.values(rooms).flat())('%s: %s %s', async (who, service, method, call, answer) => {
  const handle = clients[who]?.service(service) as object as Record<string, (...parts: unknown[]) => Promise<unknown>>
  // Brings both endings down to one number. A list of two rows gives 2, an object gives the length
  // of the first array among its values, and an error with the code 403 gives 403.
  const result = await handle[method]?.(...call(ids)).then(
    (found) => (Array.isArray(found) ? found : Object.values(found as object).find(Array.isArray))?.length,
    (error: { code: number }) => error.code,
  )
  expect(result).toBe(answer)
})

test('people find whom their screens show, with the columns that are for them', async () => {
  const find = async (who: string, user_uid: unknown) => {
    const answer = await clients[who]?.service('user-profile').find({ query: { user_uid } })
    return answer.data[0]
  }
  expect(await find('learner1', ids.learner1)).toMatchObject({ birthday: expect.any(String) })
  expect(await find('learner1', ids.trainer1)).toMatchObject({
    name: { firstname: 'Kavita' },
    address: null,
    birthday: null,
  })
  expect(await find('trainer2', ids.trainer1)).toMatchObject({ birthday: expect.any(String), address: null })
  expect(await find('incharge', ids.trainer1)).toMatchObject({ address: { city: 'Nashik' } })
})

test('a school that has stored the uids of another sees nothing of it, nor changes who its people are', async () => {
  const [task, mark] = [
    { taskID: 'task for learner2', assetId: 'cat' },
    { genericScore: 1, duration: 60_000 },
  ]
  // Together with the exercise "cat", which the task gets below, this full mark of 1 is what makes
  // the score of 100.
  const attempt = { verb: 'attemptAssignment', target: 'assignment for learner2', context: task, outcome: mark }
  const log = { ...attempt, actor: ids.learner2, site_uuid: ids.green }
  await insertRecord(server.database, tables.user_logs, log)
  const everybody = () => clients.learner1?.service('user-profile').find({ query: {} })
  const seen = await everybody()
  await server.database.rows(sql`
    UPDATE tasks SET data1 = '{"exersices": ["cat"]}' WHERE uid = 'task for learner2'`)
  // Copies the green task and assignment into blue with their uids unchanged.
  // `jsonb_populate_record` starts from the existing row and replaces just the two given fields;
  // the new id keeps the copy from colliding with its original.
  for (const name of ['task', 'assignment']) {
    const table = column(name === 'task' ? 'tasks' : name)
    await server.database.rows(sql`
      INSERT INTO ${table} SELECT (jsonb_populate_record(own, ${json({ id: 1_000_000, site_uuid: ids.blue })})).*
      FROM ${table} AS own WHERE uid = ${`${name} for learner2`}`)
  }
  const query = { assignmentUid: 'assignment for learner2', user_uid: [ids.learner2] }
  expect(await clients.inBlue?.service('assignment-overview').find({ query })).toEqual([])
  // The counterpart to the empty answer above: the same query does find the attempt for a trainer
  // of the school that it belongs to.
  expect(await clients.trainer2?.service('assignment-overview').find({ query })).toMatchObject([{ score: 100 }])

  // The order counts: with the learners renamed first, the second update would turn them from
  // Trainer into Teacher as well.
  for (const [from, to] of Object.entries({ Trainer: 'Teacher', learner: 'Trainer' })) {
    await server.database.rows(sql`UPDATE roles SET title = ${to} WHERE site_uuid = ${ids.blue} AND title = ${from}`)
  }
  expect(await everybody()).toEqual(seen)
})

test("another school's reset of a password ends nobody's session", async () => {
  const query = { queryType: 'resetPasscode', uid: ids.learner1 }
  expect(await clients.inBlue?.service('users').patch(null, {}, { query })).toEqual([])
  // The check is that this call resolves: if the session had ended, its rejection would fail the
  // test.
  await clients.learner1?.service('roles').find()
})
