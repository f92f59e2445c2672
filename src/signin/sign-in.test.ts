import type { SiteConfig } from '@records/school/site-config'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { useSession } from '@/store/session'
import { signIn } from './sign-in'

/** A site server with one account; each test changes what it answers. */
const server = vi.hoisted(() => ({
  connected: true,
  accounts: [{ status: true }],
  role: 'learner',
  isSchoolReady: true,
  failures: [] as { code: number }[],
  calls: [] as string[],
}))

vi.mock('@/api/server-client', () => {
  const answers: Record<string, () => unknown> = {
    'find users': () => ({ data: server.accounts }),
  }
  const call = (name: string) => async (_id?: unknown, body?: { verb?: string }) => {
    server.calls.push(name)
    return answers[name]?.() ?? body
  }
  let authentication: unknown = null
  return {
    socket: {
      get connected() {
        return server.connected
      },
    },
    app: {
      service: (name: string) => ({
        find: call(`find ${name}`),
        create: call(`create ${name}`),
        patch: call(`patch ${name}`),
      }),
    },
    client: {
      on: vi.fn<() => void>(),
      get: () => authentication,
      authentication: { reset: async () => (authentication = null) },
      async authenticate({ username }: { username: string }) {
        server.calls.push(`authenticate ${username}`)
        const failure = server.failures.shift()
        if (failure) throw failure
        authentication = { username }
        localStorage.setItem('feathers-jwt', 'token')
        return {
          accessToken: 'token',
          user: { uid: 'u1' },
          role: { id: 1, title: server.role },
          abilities: [],
          isSchoolReady: server.isSchoolReady,
        }
      },
      logout: call('logout'),
    },
  }
})

const school = {
  uuid: 's1',
  schoolName: 'Green Valley School',
  customer: { licenceAlias: 'GREEN', syncData: { isSync: 1, isWebLogin: 0 } },
} as SiteConfig
const ownServer = { school, serverRole: 'LOCAL' }
const hosted = { school, serverRole: 'WEB_HOST' }

beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  Object.assign(server, {
    connected: true,
    accounts: [{ status: true }],
    role: 'learner',
    isSchoolReady: true,
    failures: [],
    calls: [],
  })
})

test('opens a session of the school, with one "login" record', async () => {
  expect(await signIn({ username: ' Learner1 ', password: 'p' }, ownServer)).toBeUndefined()

  expect(server.calls).toEqual(['authenticate learner1@green', 'create user-logs', 'patch users'])
  expect(useSession().siteInfo).toEqual({ siteUid: 's1', siteName: 'Green Valley School' })
  expect({ ...localStorage }).toMatchObject({ 'feathers-jwt': 'token', user_role: 'learner', server_role: 'LOCAL' })
})

const fault = { code: 500 }

test.each([
  ['no connection', { connected: false }, ownServer, 'Unable to Connect to Server'],
  ['an unknown name', { accounts: [], failures: [{ code: 401 }] }, ownServer, 'Invalid User!'],
  [
    'an account that was closed',
    { accounts: [{ status: false }], failures: [{ code: 401 }] },
    ownServer,
    'User is inactive!',
  ],
  ['a wrong password', { failures: [{ code: 401 }] }, ownServer, 'Invalid username or password.'],
  [
    'the eleventh try',
    { failures: [{ code: 429 }] },
    ownServer,
    'Too many failed tries. Please wait a quarter of an hour.',
  ],
  ['a server that fails and fails', { failures: [fault, fault, fault] }, ownServer, 'An error prevented login.'],
  ['a server that fails twice', { failures: [fault, fault] }, ownServer, undefined],
  ['a stopped term', { isSchoolReady: false }, ownServer, 'Site term stopped'],
  ["a parent on a school's own server", { role: 'parent' }, ownServer, 'User not authenticated!'],
  [
    'a learner of a school that learns at school only, on the hosted server',
    {},
    hosted,
    'You do not have access for online usage. Please contact your administrator.',
  ],
])('answers to %s', async (_case, answers, place, refusal) => {
  Object.assign(server, answers)

  expect(await signIn({ username: 'learner1', password: 'p' }, place)).toBe(refusal)

  const isSignedIn = refusal === undefined
  expect(Boolean(localStorage.getItem('feathers-jwt'))).toBe(isSignedIn)
  expect(Boolean(localStorage.getItem('user_role'))).toBe(isSignedIn)
  expect(Boolean(useSession().siteInfo)).toBe(isSignedIn)
})
