/*
 * Fills storage and stores as a signed-in person leaves them, then ends the session with the
 * server reachable and not: both runs must clear the same traces, and only the answer differs.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { useCourses } from '@/store/courses'
import { useSession } from '@/store/session'
import { endSession } from './session'

const SESSION_KEYS = ['feathers-jwt', 'user_role', 'selectedClass']

/**
 * Hoisted, since the mock factory below runs before ordinary constants exist.
 */
const { socket, client } = vi.hoisted(() => ({
  socket: { connected: true, sendBuffer: [] as string[], disconnect: () => socket, connect: vi.fn<() => void>() },
  client: {
    // Anything truthy will do: without it `endSession` answers true before it looks at the
    // connection.
    get: () => 'signed in',
    logout: vi.fn<() => Promise<void>>(),
    authentication: { reset: async () => null },
  },
}))
vi.mock('./server-client', () => ({ socket, client }))

beforeEach(() => {
  setActivePinia(createPinia())
  SESSION_KEYS.forEach((key) => localStorage.setItem(key, 'x'))
  useSession().setSiteInfo({ siteUid: 's1', siteName: 'Green Valley School' })
  useCourses().setCoursePath('Where the person before was')
  useCourses().defaults.shufflefunctionality = false
  Object.assign(socket, { connected: true, sendBuffer: [] })
  client.logout.mockResolvedValue()
})

test.each([
  ['that is told', {}, true],
  ['that cannot be reached', { connected: false, sendBuffer: ['sign in again with the old token'] }, false],
])('the session ends on this device with a server %s', async (_case, connection, told) => {
  Object.assign(socket, connection)

  expect(await endSession()).toBe(told)
  expect(SESSION_KEYS.filter((key) => localStorage.getItem(key))).toEqual([])
  expect(useSession().siteInfo).toBeNull()
  expect(useCourses().coursePath).toBeNull()
  // Unlike the course path, this setting outlives the person.
  expect(useCourses().defaults.shufflefunctionality).toBe(false)
  // Offline, the waiting call must be dropped, or it would sign in again.
  expect(socket.sendBuffer).toEqual([])
})
