/*
 * Runs the SQL function changed_parts and the patching of a profile against one test server that
 * all cases share. The first table gives two values of one column and expects the names of the
 * parts that differ between them. The second has one learner send a huge patch and measures how
 * long another learner's request and the patch take together.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../../tests/server/test-server'
import { json, sql } from '../sql'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => void (server = await startTestServer()))
afterAll(() => server.close())

/**
 * Five members, each known by a different property. named(1) and named(2) agree on the names and
 * differ only in `n`, so { uid: 'uid', n: 1 } meets its counterpart and yields it/uid/n.
 */
const named = (n: number) => ['id', 'uid', 'uuid', 'productId', 'key'].map((name) => ({ [name]: name, n }))

// prettier-ignore
test.each<[string, before: unknown, after: unknown, parts: string[]]>([
  ['what comes is named by its smallest parts', null, { in: { city: 'Pune', street: '' } }, ['it/in/city']],
  ['members come, go and move', ['a', 'b', 'c'], ['c', 'a', 'd'], ['it/', 'it/b', 'it/d']],
  ['a member that both have is named by what differs', [{ id: 4, name: 'IV', tags: [] }], [{ id: 4, name: 'V', tags: null }], ['it/4/name']],
  ['a member is known by any of these names', named(1), named(2), ['it/id/n', 'it/key/n', 'it/productId/n', 'it/uid/n', 'it/uuid/n']],
  ['of equal members one more or less is another order', ['a', 'a', 'b'], ['a', 'b'], ['it/']],
  ['members of one id that differ are one part', [{ id: 'a', n: 1 }, { id: 'a', n: 2 }], [{ id: 'a', n: 1 }, { id: 'a', n: 3 }], ['it/a']],
  ['of a vast record only the column is named', null, Array.from({ length: 2001 }, () => [1]), ['it']],
])('%s', async (_, before, after, parts) => {
  // With NULL as path the value counts as a whole record, the only level where is_vast is asked.
  // In the last case the record has 1 brace and 2,002 opening brackets, more than 2,000, so
  // nothing below `it` is named.
  const rows = await server.database.rows<{ part: string }>(sql`
    SELECT part FROM changed_parts(NULL, ${json({ it: before })}, ${json({ it: after })}) AS part`)
  // The join inside changed_parts promises no order, so the names are sorted before they are
  // compared.
  expect(rows.map(({ part }) => part).sort()).toEqual(parts)
})

const many = <Value>(count: number, make: (place: number) => Value) => Array.from({ length: count }, (_, i) => make(i))
const block = (count: number, value: unknown) => Object.fromEntries(many(count, (place) => [`k${place}`, value]))

/** None is honest. Where work grows with the square of the size, each takes minutes. */
test.each<[string, now: object, before?: object]>([
  ['equal texts', { list: many(45_000, () => 'a') }, { list: many(44_000, () => 'a') }],
  ['equal ids', { list: many(15_000, (n) => ({ id: 'a', n })) }, { list: many(15_000, (n) => ({ id: 'a', n: -n })) }],
  ['a wide block', block(45_000, 1), block(45_000, 2)],
  ['thousands of blocks below a long name', { ['/'.repeat(9_999)]: block(20_000, [1]) }, {}],
  ['another record of that size', block(45_000, [1])],
])('%s in a message keep nobody waiting', async (_, address, before) => {
  const [{ service, session }, other] = [await server.signIn('learner1@green'), await server.signIn('learner2@green')]
  const query = { user_uid: session.user.uid }
  // Without `before`, joinForm returns what was sent and compares nothing; an empty block still
  // counts as a `before`.
  const changes = { address, ...(before && { before: { address: before } }) }
  // Not awaited here, so that the other learner's request runs while this one is still at work.
  const changed = service('user-profile').patch(null, changes, { query })
  const begun = performance.now()
  await other.service('roles').find()
  await changed
  expect(performance.now() - begun).toBeLessThan(10_000)
})
