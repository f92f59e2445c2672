/*
 * Checks what the service and the presence behind it report about who is signed in, with people
 * signing in and out at two server processes that share one database. News from one process
 * reaches the other with a delay, so most checks repeat a look until it gives the expected answer.
 * Where nothing may change, a fixed wait comes first and a single look follows. The tests share
 * both servers and the demo school, and each signs in learners of its own.
 */
import { setTimeout } from 'node:timers/promises'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { serve, startTestServer, type TestClient } from '../../tests/server/test-server'
import { otherProcesses } from '../access/sessions/other-processes'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'
import { greenValley } from '../demo/green-valley'

let server: Awaited<ReturnType<typeof startTestServer>>
/** Learners use a second process, where there is a PostgreSQL server for both. */
let other: Awaited<ReturnType<typeof serve>>
beforeAll(async () => {
  server = await startTestServer()
  // The same settings lead to the same database. Without a database URL both names stand for one
  // server, which is why the closing below compares them first and does not close it twice.
  other = server.settings.databaseUrl ? await serve(server.settings) : server
})
afterAll(async () => {
  if (other !== server) await other.close()
  await server.close()
})

const ask = (client: TestClient, query: object) => client.service('who-is-online').find({ query })
const onlineAt = async ({ presence }: typeof other) => [...(await presence.find(greenValley.uuid)).keys()]
/**
 * Repeats the look until the matcher holds, or fails after 15 seconds. The look has to be a
 * function, because a promise would give its one answer again and again.
 */
const eventually = <Found>(look: () => Promise<Found>) => expect.poll(look, { timeout: 15_000 })
const uidOf = ({ session }: Awaited<ReturnType<typeof server.signIn>>) => session.user.uid

test('only who has come or gone travels, and to a learner only trainers', async () => {
  const trainer = await server.signIn('trainer1@green')
  const learner = await other.signIn('learner1@green')
  // An empty stamp stands for a page that has no list yet: it gets everybody, even though it asks
  // for changes only.
  const look = () => ask(trainer, { known: '', onlyChanges: true })
  await eventually(look).toEqual({ stamp: expect.any(String), people: [expect.anything(), expect.anything()] })
  const seen = await look()
  const lookOfLearner = (known: string) => ask(learner, { known, onlyChanges: true })
  await eventually(() => lookOfLearner('')).toMatchObject({ people: [{ uid: uidOf(trainer) }] })
  const seenByLearner = await lookOfLearner('')

  const next = await other.signIn('learner2@green')
  const newcomer = expect.objectContaining({ uid: uidOf(next), activity_status: 'active' })
  const news = () => ask(trainer, { known: seen.stamp, onlyChanges: true })
  await eventually(news).toEqual({ stamp: expect.any(String), people: [newcomer], gone: [] })
  // A learner's list holds trainers only, so the arrival of another learner leaves its stamp as it
  // was, and the answer carries no people.
  expect(await lookOfLearner(seenByLearner.stamp)).toEqual({ stamp: seenByLearner.stamp })
  // As pages ask that were open before an update, and as one does that comes from another process.
  for (const query of [{ known: seen.stamp }, { known: 'elsewhere 1', onlyChanges: true }]) {
    expect(await ask(trainer, query)).toEqual({ stamp: expect.any(String), people: [...seen.people, newcomer] })
  }

  const { stamp } = await news()
  // The same person now has a session at each process. Closing the first must not count as
  // leaving, so the stamp stays the same until the second signs out too.
  const secondPage = await server.signIn('learner2@green')
  next.close()
  // Longer than the 400 ms for which a school's answer is kept, so the look that follows is a new
  // one.
  await setTimeout(1_000)
  expect(await ask(trainer, { known: stamp, onlyChanges: true })).toEqual({ stamp })
  await secondPage.service('authentication').remove(null)
  await eventually(() => ask(trainer, { known: stamp, onlyChanges: true })).toEqual({
    stamp: expect.any(String),
    people: [],
    gone: [uidOf(next)],
  })
})

test('whoever leaves while the password is checked does not stay online', async () => {
  const client = other.connect()
  // An answer proves that the connection stands, so the 10 ms below are spent on the sign-in and
  // not on connecting.
  await client.service('get-server-type').find()
  const credentials = { strategy: 'local', username: 'learner3@green', password: server.settings.demoPassword }
  client
    .service('authentication')
    .create(credentials)
    .catch(() => undefined)
  await setTimeout(10)
  client.close()
  // As much work, begun later.
  const later = await other.signIn('learner4@green')
  // Asks for both names, so that a learner3 who stayed online would show up as a second row.
  const names = await other.database.rows<{ username: string }>(sql`
    SELECT username FROM users WHERE uid = ANY(${await onlineAt(other)}) AND username IN ('learner3@green', 'learner4@green')`)
  expect(names).toEqual([{ username: 'learner4@green' }])
  later.close()
})

test('an answer of the database that comes late takes the place of no later one', async () => {
  let delay = 0
  const rows: Database['rows'] = async (query) => {
    // The real answer is fetched first and held back afterwards, so it can be outdated on
    // delivery. The delay is read only once that answer is in.
    const answer = await server.database.rows<never>(query)
    await setTimeout(delay)
    return answer
  }
  let online = ['first']
  const teller = otherProcesses(server.database, () => ({ active: online, idle: [] }))
  const listener = otherProcesses({ ...server.database, rows }, () => ({ active: [], idle: [] }))
  const heard = async () => (await listener.find('a school')).flatMap(({ active }) => active)
  teller.tellOf('a school')
  await eventually(heard).toEqual(['first'])

  online = ['second']
  teller.tellOf('a school')
  await setTimeout(1_000)
  delay = 2_000
  const late = heard()
  // Gives the slow look time to fetch 'second' and begin its wait of 2,000 ms. Were the delay set
  // back to 0 at once, that look might not be held up at all.
  await setTimeout(1_000)
  delay = 0
  online = ['third']
  teller.tellOf('a school')
  await eventually(heard).toEqual(['third'])
  // Only after the slow look has ended does the last check show that its old answer did not push
  // out 'third'.
  await late
  expect(await heard()).toEqual(['third'])
  teller.stop()
  listener.stop()
})

test.runIf(process.env.DATABASE_URL)(
  'the people of a process that died are gone; those of others are told anew after a crash of PostgreSQL',
  async () => {
    const dying = await serve(server.settings)
    const learner = await dying.signIn('learner5@green')
    const online = () => onlineAt(server)
    await eventually(online).toContain(uidOf(learner))
    await server.database.rows(sql`TRUNCATE online_processes, online_schools`)
    // Selects no columns, so each row arrives as an empty object: anything but an empty list means
    // that a process has told of its people again.
    await eventually(() => server.database.rows(sql`SELECT FROM online_schools`)).not.toEqual([])
    await eventually(online).toContain(uidOf(learner))

    // Ends the telling without signing the learner out, as when a process dies. Moving the times
    // back by 15 seconds then saves the test from waiting that long.
    dying.presence.stop()
    await server.database.rows(sql`UPDATE online_processes SET told_at = told_at - interval '15 seconds'`)
    await eventually(online).not.toContain(uidOf(learner))
    await dying.close()
  },
)
