/*
 * Runs the role listings and the deletion of people against one test server, with one admin
 * session for both tests. What the tests change stays on that server: the first switches learner5
 * off and the second deletes learner1, so a further test has to pick other learners.
 */
import { fixedRoleUids } from '@records/people/built-in-roles'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { divisionId } from '../demo/demo-school'

let server: Awaited<ReturnType<typeof startTestServer>>
let admin: Awaited<ReturnType<typeof server.signIn>>
beforeAll(async () => {
  server = await startTestServer({ hosted: true })
  admin = await server.signIn('admin@green')
})
afterAll(() => server.close())

const roleId = fixedRoleUids.learner

test('the people of a role come by division and by the state of their account', async () => {
  const { uid } = (await server.signIn('learner5@green')).session.user
  await admin.service('users').patch(null, { status: false }, { query: { uid } })
  const belongs_to = divisionId('IV', 'B')

  // The list is compared whole, so a second inactive account in this role would break the test.
  expect(await admin.service('getUserData').find({ query: { roleId, status: false } })).toEqual([
    { uname: 'Ishita Ghosh', username: 'learner5@green', passcode: '', belongs_to },
  ])
  const active = await admin.service('getRoleOfUsersData').find({ query: { roleId, belongs_to, status: true } })
  // Learner5 is absent between these two because the patch above has switched that account off.
  expect(active).toMatchObject([{ username: 'learner4@green' }, { username: 'learner6@green' }])
})

test('a deleted person is out at once and leaves the family, while the logs stay', async () => {
  const learner = await server.signIn('learner1@green')
  const { uid } = learner.session.user
  await learner.service('user-logs').create({ verb: 'login' })
  // The body asks for a deactivation, yet the person is deleted. The uid travels as a list, since
  // the service refuses a single one.
  await admin.service('getUserData').patch(null, { status: false }, { query: { uid: [uid] } })

  // The session was opened before the deletion and has to end with the account.
  await expect(learner.service('roles').find()).rejects.toMatchObject({ code: 401 })
  const count = async (service: string, query: object) => (await admin.service(service).find({ query })).total
  expect(await count('users', { uid })).toBe(0)
  expect(await count('user-profile', { user_uid: uid })).toBe(0)
  expect(await count('user-roles', { user_id: uid })).toBe(0)
  expect(await count('user-logs', { actor: uid })).toBeGreaterThan(0)

  const parent = (await server.signIn('parent1@green')).session.user
  const sister = (await server.signIn('learner7@green')).session.user
  const { data } = await admin.service('user-profile').find({ query: { user_uid: parent.uid } })
  expect(data[0].care_of.childs).toEqual([sister.uid])
})
