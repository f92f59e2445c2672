import { afterAll, beforeAll, expect, test } from 'vitest'
import { insertRecord } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { startTestServer, type TestClient } from '../testing'

let server: Awaited<ReturnType<typeof startTestServer>>
const clients: Record<string, TestClient> = {}
/** Ids of records that belong to somebody else, and of schools. */
const ids: Record<string, string | number> = {}

beforeAll(async () => {
  server = await startTestServer({ hosted: true })
  const { database } = server
  for (const name of ['learner1', 'learner2', 'trainer1', 'trainer2', 'incharge']) {
    const client = await server.signIn(`${name}@green`)
    clients[name] = client
    ids[name] = client.session.user.uid
    ids.green = client.session.user.site_uuid
  }
  clients.nobody = server.connect()
  const inBlue = await server.signIn('incharge@blue')
  ids.inBlue = inBlue.session.user.uid
  ids.blue = inBlue.session.user.site_uuid

  for (const [name, site_uuid] of [
    ['learner2', ids.green],
    ['inBlue', ids.blue],
  ] as const) {
    const owner = { site_uuid, created_by: name === 'inBlue' ? ids.inBlue : ids.trainer2 }
    const log = {
      verb: 'attemptAssignment',
      target: 'week 1',
      context: { assetId: 'cat' },
      session_uid: 'visit',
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
    const [{ profile, account } = { profile: 0, account: 0 }] = await database.rows<
      Record<'profile' | 'account', number>
    >(sql`
      UPDATE user_profile SET address = '{"city": "Nashik"}' WHERE user_uid = ${ids[name]}
      RETURNING id AS profile, (SELECT id FROM users WHERE uid = user_uid) AS account`)
    ids[`profile of ${name}`] = profile
    ids[`account of ${name}`] = account
  }
  await database.rows(sql`UPDATE user_profile SET address = '{"city": "Nashik"}' WHERE user_uid = ${ids.trainer1}`)
})
afterAll(() => server.close())

/** Each call asks by hand for what the caller has no right to: it is refused with a code, or reaches 0 records. */
test.each<[who: string, service: string, method: string, call: () => unknown[], answer: number]>([
  ['learner1', 'user-logs', 'find', () => [{ query: { actor: ids.learner2 } }], 0],
  ['learner1', 'user-logs', 'find', () => [{ query: { $or: [{ actor: ids.learner2 }, { actor: ids.inBlue }] } }], 0],
  ['learner1', 'user-logs', 'find', () => [{ query: { session_uid: 'visit' } }], 0],
  ['learner1', 'user-logs', 'find', () => [{ query: { site_uuid: ids.blue } }], 403],
  ['learner1', 'user-logs', 'patch', () => [ids['log of learner2'], { outcome: {} }], 404],
  [
    'learner1',
    'user-logs',
    'remove',
    () => [null, { query: { actor: ids.learner1, target: 'week 1', verb: 'attemptAssignment' } }],
    403,
  ],
  ['learner1', 'user-logs', 'create', () => [{ verb: 'notification', context: { flag: true, text: 'Call me' } }], 403],
  ['learner1', 'user-profile', 'find', () => [{ query: { user_uid: [ids.learner2, ids.inBlue] } }], 0],
  ['learner1', 'user-profile', 'find', () => [{ query: { address: { city: 'Nashik' } } }], 0],
  ['learner1', 'user-profile', 'get', () => [ids['profile of learner2']], 404],
  ['learner1', 'user-profile', 'patch', () => [ids['profile of learner2'], { avatar: 'x' }], 404],
  ['learner1', 'user-profile', 'create', () => [{ user_uid: 'x' }], 403],
  ['learner1', 'users', 'find', () => [{ query: { uid: ids.learner2 } }], 0],
  ['learner1', 'users', 'find', () => [{ query: { passcode: { $ne: null }, uid: { $ne: ids.learner1 } } }], 0],
  ['learner1', 'users', 'patch', () => [ids['account of learner2'], { status: false }], 404],
  ['learner1', 'users', 'patch', () => [null, { status: false }, { query: { uid: [ids.learner2] } }], 0],
  [
    'learner1',
    'users',
    'patch',
    () => [null, { password: null }, { query: { queryType: 'resetPasscode', uid: ids.learner2 } }],
    403,
  ],
  ['learner1', 'user-roles', 'find', () => [{ query: { user_id: ids.learner2 } }], 0],
  ['learner1', 'assignment', 'find', () => [{ query: { uid: 'assignment for learner2' } }], 0],
  ['learner1', 'tasks', 'find', () => [{}], 403],
  ['learner1', 'tasks', 'find', () => [{ query: { uid: 'task for inBlue' } }], 0],
  ['learner1', 'tasks', 'create', () => [{ title: 'Mine' }], 403],
  ['learner1', 'defs', 'patch', () => [1, { keydata: {} }], 403],
  ['learner1', 'uploads', 'create', () => [{ type: 'mediaTask', uri: '' }], 403],
  ['trainer1', 'assignment', 'find', () => [{ query: { uid: 'assignment for learner2' } }], 0],
  [
    'trainer1',
    'user-logs',
    'remove',
    () => [null, { query: { actor: ids.learner2, target: 'assignment for learner2', verb: 'attemptAssignment' } }],
    403,
  ],
  ['trainer1', 'users', 'find', () => [{ query: { password_recovery: { $ne: null }, uid: ids.trainer2 } }], 0],
  ['trainer1', 'roles', 'create', () => [{ title: 'Head', permissions: { permissions: [] } }], 403],
  ['incharge', 'users', 'find', () => [{ query: { uid: ids.inBlue } }], 0],
  ['incharge', 'users', 'patch', () => [null, { status: false }, { query: { uid: [ids.inBlue] } }], 0],
  ['incharge', 'user-logs', 'find', () => [{ query: { actor: ids.inBlue } }], 0],
  ['incharge', 'user-profile', 'patch', () => [ids['profile of inBlue'], { status: 'lc' }], 404],
  ['incharge', 'users', 'patch', () => [null, { status: false }, { query: { uid: undefined } }], 400],
  ['nobody', 'user-logs', 'find', () => [{ query: { site_uuid: ids.green } }], 401],
  ['nobody', 'user-profile', 'find', () => [{ query: { site_uuid: ids.green } }], 401],
  ['nobody', 'users', 'find', () => [{ query: { site_uuid: ids.green } }], 401],
  ['nobody', 'users', 'find', () => [{ query: { site_uuid: ids.green, $limit: -1 } }], 0],
  ['nobody', 'users', 'find', () => [{ query: { site_uuid: ids.green, username: { $iLike: '%' } } }], 0],
  ['nobody', 'users', 'find', () => [{ query: { passcode: '' } }], 0],
  ['nobody', 'users', 'find', () => [{ query: { passcode: { $ne: 'x' } } }], 0],
  [
    'nobody',
    'users',
    'patch',
    () => [ids['account of learner2'], { username: 'x@green', password: 'x' }, { query: { passcode: '' } }],
    403,
  ],
  ['nobody', 'defs', 'find', () => [{ query: { keyid: 'class_hierarchy', site_uuid: ids.green } }], 401],
  ['nobody', 'files-read', 'get', () => ['./../../../package.json'], 404],
])('%s: %s %s', async (who, service, method, call, answer) => {
  const handle = clients[who]?.service(service) as object as Record<string, (...parts: unknown[]) => Promise<unknown>>
  const result = await handle[method]?.(...call()).then(
    (found) => (Array.isArray(found) ? found : (found as { data: unknown[] }).data).length,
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
