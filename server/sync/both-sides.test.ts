import type { Assignment } from '@records/work/assignment'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { divisionId } from '../demo/demo-school'
import type { TestClient } from '../testing'
import { startTwoServers, type TestServer, type TwoServers, uidOf } from './testing'

let both: TwoServers
beforeAll(async () => void (both = await startTwoServers()))
afterAll(() => both.close())

/** What two people do between two runs, and what is then true on both servers. */
interface Story<Given> {
  /** Both servers have it. */
  given(learner: string, other: string): Promise<Given>
  atSchool(given: Given, server: TestServer): Promise<unknown>
  atHome(given: Given, server: TestServer): Promise<unknown>
  after(given: Given, server: TestServer): Promise<unknown>
}
const story = <Given>(what: string, told: Story<Given>) => [what, told as Story<unknown>] as const

const signIn = (server: TestServer, account: string) => server.signIn(`${account}@green`)
const find = async ({ service }: TestClient, name: string, query: object) => (await service(name).find({ query })).data

async function giveTask(learners: string[], changes: Partial<Assignment> = {}) {
  const { service } = await signIn(both.school, 'trainer1')
  const data1 = { exersices: ['cat', 'dog'], evaluationExe: ['dog'] }
  const task = await service('tasks').create({ title: 'Animals', tasktype: 'assets', data1, estimated_time: 60 })
  const assignment: Assignment = await service('assignment').create({
    title: 'Animals',
    tasks: { tasks: [task.uid] },
    learners: { learners: learners.map((name) => uidOf(name)) },
    commences: '2020-01-01T00:00:00Z',
    expiries: '2099-01-01T00:00:00Z',
    estimated_time: 60,
    isexam: false,
    ...changes,
  })
  return { uid: assignment.uid, task: String(task.uid), learners }
}

const assignmentAt = async (server: TestServer, uid: string): Promise<Assignment> =>
  (await find(await signIn(server, 'trainer1'), 'assignment', { uid }))[0]

async function changeAssignment(server: TestServer, uid: string, changes: Partial<Assignment>) {
  const { service } = await signIn(server, 'trainer1')
  const { id, ...assignment } = await assignmentAt(server, uid)
  await service('assignment').patch(id, { ...assignment, ...changes })
}

test.each([
  story('a learner is promoted, and saves her own profile at home with a new address', {
    given: async (learner) => ({ learner, query: { user_uid: uidOf(learner) } }),
    async atSchool({ query }, server) {
      const { service } = await signIn(server, 'incharge')
      await service('user-profile').patch(null, { belongs_to: divisionId('V', 'B'), roll_no: 31 }, { query })
    },
    async atHome({ learner, query }, server) {
      const own = await signIn(server, learner)
      const [profile] = await find(own, 'user-profile', query)
      await own.service('user-profile').patch(null, { ...profile, address: { city: 'Pune' } }, { query })
    },
    async after({ query }, server) {
      const profile = { belongs_to: divisionId('V', 'B'), roll_no: 31, address: { city: 'Pune' } }
      expect(await find(await signIn(server, 'incharge'), 'user-profile', query)).toMatchObject([profile])
    },
  }),
  story('an assignment is given to one more learner on each side, and renamed', {
    given: async (learner, other) => ({ ...(await giveTask(['learner9'])), learner, other }),
    atSchool: ({ uid, learner }, server) => changeAssignment(server, uid, { learners: { learners: [uidOf(learner)] } }),
    atHome: ({ uid, other }, server) =>
      changeAssignment(server, uid, { title: 'Pets', learners: { learners: [uidOf(other)] } }),
    async after({ uid, learner, other }, server) {
      const { title, learners } = await assignmentAt(server, uid)
      const given = ['learner9', learner, other].map((name) => uidOf(name))
      expect([title, new Set(learners.learners)]).toEqual(['Pets', new Set(given)])
    },
  }),
])('%s', async (_, { given, atSchool, atHome, after }) => {
  for (const [learner, other, isSchoolFirst] of [
    ['learner1', 'learner2', true] as const,
    ['learner4', 'learner5', false] as const,
  ]) {
    const context = await given(learner, other)
    await both.sync()
    if (isSchoolFirst) await atSchool(context, both.school)
    await atHome(context, both.hosted)
    if (!isSchoolFirst) await atSchool(context, both.school)

    await both.syncToTheSame()
    for (const server of [both.school, both.hosted]) await after(context, server)
    expect(await both.sync()).toEqual({ LocalToWeb: {}, WebToLocal: {} })
  }
})
