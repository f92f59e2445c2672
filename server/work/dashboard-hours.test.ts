/*
 * Checks the sums of worked time on a test server whose day is that of Kolkata. The demo school's
 * logs are cleared and a few with known durations put in, from which the expected sums follow. The
 * later tests change logs and the time zone and look at `log_sums`, so they run on the same
 * database and after the sums above them.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import type { Database } from '../database/connection'
import { knownName, useTimeZone } from '../database/log-sums'
import { insertRecord } from '../database/records'
import { type Sql, sql } from '../database/sql'
import { tables } from '../database/tables'
import { greenValley } from '../demo/green-valley'

let school: Awaited<ReturnType<typeof startTestServer>>
const people: Record<string, Awaited<ReturnType<typeof school.signIn>>> = {}
/**
 * Known only after `beforeAll`. The rows of `test.each` are built earlier, so they hold names, and
 * the test turns these into uids.
 */
const uidOf = (name: string) => people[name]?.session.user.uid

/**
 * Whole steps of 24 hours land on the day meant, as Kolkata has no daylight saving time.
 */
const daysAgo = (days: number) => new Date(Date.now() - days * 24 * 3_600_000).toISOString()
const addLog = (name: string, verb: string, outcome: unknown, createdAt: string) =>
  insertRecord<{ id: number }>(school.database, tables.user_logs, {
    site_uuid: people[name]?.session.user.site_uuid,
    actor: uidOf(name),
    verb,
    outcome,
    createdAt,
  })

beforeAll(async () => {
  school = await startTestServer({ timeZone: 'Asia/Kolkata' })
  for (const name of ['incharge', 'trainer1', 'learner1', 'learner2', 'learner3']) {
    people[name] = await school.signIn(`${name}@green`)
  }
  // Without this, the demo's own logs would add to every sum below.
  await school.database.rows(sql`DELETE FROM user_logs WHERE site_uuid = ${greenValley.uuid}`)
  await addLog('trainer1', 'task', { duration: 1 }, daysAgo(0))
  // The durations differ so much that a sum shows which logs are in it. This one has its duration
  // deeper, under `newValue`, and is 29 days old: the last that a span of 30 days takes in, since
  // today is one of them.
  await addLog('trainer1', 'evaluateAssignment', { newValue: { outcome: { duration: 20 } } }, daysAgo(29))
  await addLog('trainer1', 'assignment', { duration: 300 }, daysAgo(30))
  // This verb is not among the timed ones, so the 4000 must turn up in no sum.
  await addLog('trainer1', 'profile', { duration: 4000 }, daysAgo(0))
  await addLog('learner1', 'attemptAssignment', { duration: 5 }, daysAgo(0))
  // A duration that is no number must neither count nor spoil the sum, and neither must the null
  // outcome below.
  await addLog('learner1', 'attemptAssignment', { duration: 'x' }, daysAgo(0))
  await addLog('learner1', 'courseView', null, daysAgo(0))
  await addLog('learner2', 'courseView', { duration: 60 }, daysAgo(100))
})
afterAll(() => school.close())

// Trainers have 1 + 20 + 300 = 321, and in 30 days 1 + 20 = 21. Learners have 5 + 60 = 65, and in
// 90 days only 5, as the 60 is 100 days old. Without an actor the sum is that of the whole role;
// an account without logs gets null, not 0.
test.each<[caller: string, query: object, actor: string | undefined, sum: number | null]>([
  ['incharge', { type: 'sum_of_duration' }, undefined, 321],
  ['incharge', { type: 'sum_of_duration', duration: '30' }, undefined, 21],
  ['incharge', { type: 'sum_of_learner_duration', duration: 'all' }, undefined, 65],
  ['incharge', { type: 'sum_of_learner_duration', duration: '90' }, undefined, 5],
  ['learner2', { type: 'sum_of_duration' }, 'learner2', 60],
  ['learner3', { type: 'sum_of_duration' }, 'learner3', null],
])('%s asks for %j of %s', async (caller, query, actor, sum) => {
  const answer = await people[caller]?.service('user-logs').find({ query: { ...query, actor: actor && uidOf(actor) } })
  expect(answer.data).toEqual([{ sum }])
})

test('the sums follow changed and removed logs, and another time zone', async () => {
  const { database } = school
  const sums = () =>
    database.rows(sql`SELECT day, logs, ms FROM log_sums WHERE actor = ${uidOf('incharge')} ORDER BY 1`)
  // Kolkata is 5:30 ahead of UTC: 18:29 is 23:59 there, and 18:30 is midnight, the next day. So
  // one minute parts the two logs.
  const evening = await addLog('incharge', 'courseView', { duration: 7 }, '2026-03-01T18:29:00Z')
  const night = await addLog('incharge', 'courseView', { duration: 10 }, '2026-03-01T18:30:00Z')
  await database.rows(sql`UPDATE user_logs SET outcome = '{"duration": 30}' WHERE id = ${night.id}`)
  expect(await sums()).toEqual([
    { day: '2026-03-01', logs: 1, ms: 7 },
    { day: '2026-03-02', logs: 1, ms: 30 },
  ])

  // London is on UTC in early March, so both logs fall on the first: 7 + 30 = 37.
  await useTimeZone(database, 'Europe/London')
  expect(await sums()).toEqual([{ day: '2026-03-01', logs: 2, ms: 37 }])
  await database.rows(sql`DELETE FROM user_logs WHERE id IN (${evening.id}, ${night.id})`)
  expect(await sums()).toEqual([])
})

test.each([
  ['Asia/Calcutta', 'Asia/Kolkata'],
  ['Asia/Kathmandu', 'Asia/Katmandu'],
  ['Europe/Kiev', 'Europe/Kyiv'],
])('a server in %s, whose database knows that zone as %s, takes this name', async (asked, name) => {
  // Only the query for the zone names gets an answer, and the list has the other spelling but not
  // the one asked for. A zone without any known spelling must be refused.
  const zones = ['Africa/Cairo', 'posixrules', name].map((known) => ({ name: known }))
  const rows = async ({ text }: Sql) => (text.includes('pg_timezone_names') ? zones : Promise.reject(new Error()))
  expect(await knownName({ rows } as Pick<Database, 'rows'>, asked)).toBe(name)
  await expect(knownName({ rows } as Pick<Database, 'rows'>, 'Asia/Nowhere')).rejects.toThrow()
})

test('a time zone that the database has forgotten costs no answer', async () => {
  // Writes the name straight into the state, because `useTimeZone` is not what is tested here.
  const nameZone = (name: string) =>
    school.database.rows(sql`UPDATE server_state SET value = to_jsonb(${name}::text) WHERE key = 'time zone'`)
  const look = { verb: 'courseView', context: 'cat', outcome: null }
  await nameZone('Asia/Nowhere')
  // The log fails while the zone is unknown, and the very same one is taken once the zone is back.
  await expect(people.learner3?.service('user-logs').create(look)).rejects.toMatchObject({ code: 500 })
  await nameZone('Asia/Kolkata')
  await people.learner3?.service('user-logs').create(look)
})
