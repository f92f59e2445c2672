import { setTimeout } from 'node:timers/promises'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { openDatabase } from './connection'
import { sql } from './sql'

let school: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  school = await startTestServer()
})
afterAll(() => school.close())

test('a sound comes while the database is at work', async () => {
  const work = school.database.rows(sql`SELECT pg_sleep(2)`).then(() => 'database')
  await setTimeout(100)
  const sound = fetch(`${school.address}/media/userUploadedData/none`).then(() => 'sound')
  expect(await Promise.race([work, sound])).toBe('sound')
  await work
})

test.skipIf(process.env.DATABASE_URL)('reports that wait for the embedded database let later calls pass', async () => {
  const { rows, report } = school.database
  const order: string[] = []
  await Promise.all(
    [rows, report, report, rows].map((ask) =>
      ask(sql`SELECT pg_sleep(0.05)`).then(() => order.push(ask === rows ? 'call' : 'report')),
    ),
  )
  expect(order).toEqual(['call', 'call', 'report', 'report'])
})

test.runIf(process.env.DATABASE_URL)(
  'work fails when PostgreSQL ends its connection, and the next succeeds',
  async () => {
    const { rows, transaction } = school.database
    const end = () => rows(sql`SELECT pg_terminate_backend(pg_backend_pid())`)
    await expect(transaction(end)).rejects.toMatchObject({ code: '57P01' })
    await expect(end()).rejects.toMatchObject({ code: '57P01' })
    expect(await rows(sql`SELECT 1 AS one`)).toEqual([{ one: 1 }])
  },
)

test('two that wait for each other end one after the other, and both are stored', async () => {
  const { rows, transaction } = school.database
  await rows(sql`INSERT INTO server_state VALUES ('one', '0'), ('two', '0')`)
  const countUp = (...keys: string[]) =>
    transaction(async () => {
      for (const key of keys) {
        await rows(sql`UPDATE server_state SET value = to_jsonb(value::integer + 1) WHERE key = ${key}`)
        await setTimeout(100)
      }
    })
  await Promise.all([countUp('one', 'two'), countUp('two', 'one')])
  expect(await rows(sql`SELECT value FROM server_state WHERE key IN ('one', 'two')`)).toEqual([
    { value: 2 },
    { value: 2 },
  ])
})

test.each(['postgres://lab:a/b@127.0.0.1/lab', 'postgres://lab:secret@127.0.0.1:1/lab'])(
  'a server that cannot use %s says which setting it is',
  async (databaseUrl) => {
    await expect(openDatabase({ databaseUrl, dataFolder: '' })).rejects.toThrow('DATABASE_URL leads to no database')
  },
)
