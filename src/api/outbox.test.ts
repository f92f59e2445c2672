/*
 * Plays the outbox against a mocked server and checks what is sent, how often, in which order, and
 * where a record rests meanwhile. The real `kept-logs` module runs underneath, and its list, like
 * `localStorage` and `refusedRecord`, outlives a single test, so a record left unsent would turn
 * up in the next one.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { useSession } from '@/store/session'
import { keptLogs, type NewUserLog } from './kept-logs'
import { hold, refusedRecord, sendOrKeep, sendSitting, sendWaitingLogs } from './outbox'

const server = vi.hoisted(() => ({ create: vi.fn() }))
vi.mock('./server-client', () => ({
  app: { service: () => server },
  client: { on: vi.fn() },
  socket: { connected: true },
  lineIsBack: async () => {},
}))

const log: NewUserLog = {
  actor: 'anna',
  verb: 'attemptAssignment',
  target: 'homework',
  context: null,
  outcome: null,
  session_uid: null,
}
/**
 * Failed calls are counted too, so a record that is sent again shows up twice under the same uid.
 */
const sent = () => server.create.mock.calls.map(([{ uid }]) => uid as string)

beforeEach(() => {
  setActivePinia(createPinia())
  useSession().setAuth({ uid: 'anna' } as never)
  server.create.mockReset()
})

test.each([
  ['waits on the device', 'on the device', () => {}],
  [
    'waits in the open page when the storage is full',
    'in this page',
    () => {
      vi.spyOn(localStorage, 'setItem').mockImplementationOnce(() => {
        throw new DOMException('', 'QuotaExceededError')
      })
    },
  ],
])(
  'a record that the server does not take %s, and goes out once with its own id',
  async (_name, whereabouts, prepare) => {
    prepare()
    server.create.mockRejectedValueOnce(new Error('The connection is lost'))
    expect(await sendOrKeep(log)).toBe(whereabouts)
    await sendWaitingLogs()
    await sendWaitingLogs()
    expect(sent()).toHaveLength(2)
    expect(new Set(sent()).size).toBe(1)
  },
)

test('on a shared device a record waits for the learner whose it is', async () => {
  useSession().setAuth({ uid: 'ben' } as never)
  await sendOrKeep(log)
  expect(sent()).toEqual([])
  useSession().setAuth({ uid: 'anna' } as never)
  await sendWaitingLogs()
  expect(sent()).toHaveLength(1)
})

test('what the page can still complete waits for it, but an exam’s first answer also arrives first', async () => {
  const sitting = (session_uid: string) => ({ ...log, uid: session_uid, target: 'exam', session_uid })
  await hold({ ...sitting('first tab'), outcome: 'no stars yet' }, true)
  await sendWaitingLogs()
  expect(sent()).toEqual([])
  // The same learner and exam under another `session_uid` lifts the hold on the earlier record,
  // and `nextLog` picks that one first because `keptLogs` lists it first.
  await sendOrKeep(sitting('second tab'), true)
  expect(sent()).toEqual(['first tab', 'second tab'])
})

test('a record is sent once, though nobody waits as long as its answer takes', async () => {
  vi.useFakeTimers()
  // `sendOrKeep` stops waiting after 4 s and the round gives up after 10 s, but the answer at 15 s
  // still makes `sendOnce` forget the record, so the later round has nothing to send.
  server.create.mockImplementationOnce(() => new Promise((answer) => setTimeout(answer, 15_000)))
  const sending = sendOrKeep(log)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await sending).toBe('on the device')
  vi.useRealTimers()
  await sendWaitingLogs()
  expect(sent()).toHaveLength(1)
})

test('whoever reads the records of a sitting waits until they are there, however late their answers come', async () => {
  vi.useFakeTimers()
  // Rounds starting at 0 s and 10 s each give up after 10 s; `sendSitting` then sends the record
  // itself at 20 s and has its answer at 45 s, within the 60 s played here.
  server.create.mockImplementation(() => new Promise((answer) => setTimeout(answer, 25_000)))
  void sendOrKeep({ ...log, session_uid: 'sitting' })
  const left = sendSitting('sitting').then(keptLogs)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await left).toEqual([])
  vi.useRealTimers()
})

test('a record that the server cannot take yet holds up no other', async () => {
  server.create.mockRejectedValueOnce({ code: 503 })
  await sendOrKeep({ ...log, uid: 'too early' })
  await sendOrKeep({ ...log, uid: 'in time' })
  // A set, because the early one goes out a second time when the next call starts a new round.
  expect(new Set(sent())).toEqual(new Set(['too early', 'in time']))
})

test.each([
  [{ code: 400 }, 1],
  [{ code: 409 }, 1],
  [{ code: 401 }, 2],
  [{ code: 403, data: { shutOut: true } }, 2],
  [{ code: 500 }, 2],
  [{ code: 503 }, 2],
])('after the answer %j a record has been sent %i times', async (error, times) => {
  localStorage.clear()
  server.create.mockRejectedValueOnce(error)
  await sendOrKeep(log)
  await sendWaitingLogs()
  expect(sent()).toHaveLength(times)
  const isSetAside = times === 1
  expect(JSON.parse(localStorage.getItem('refused-logs') ?? '[]')).toHaveLength(isSetAside ? 1 : 0)
  // Compared by identity, since nothing resets `refusedRecord`: in the 401 case it still holds the
  // 409 error.
  expect(refusedRecord.value?.error === error).toBe(isSetAside)
})

/** Fails at first, as on a device that has just woken up. The outbox keeps to it: this comes last. */
function databaseThatWakesUp() {
  const kept = new Map<string, string>()
  // The caller sets its handler only after the request is returned, so the event waits for a
  // microtask.
  const later = <Request extends object>(request: Request, event: string) => {
    queueMicrotask(() => (request as Record<string, () => void>)[event]?.())
    return request
  }
  const transaction = () => {
    const store = {
      get: (key: string) => later({ result: kept.get(key) }, 'onsuccess'),
      put: (value: string, key: string) => kept.set(key, value),
    }
    return {
      objectStore: () => store,
      set oncomplete(done: () => void) {
        // A timer runs after pending microtasks, so the read and the write in its handler are over
        // before the transaction completes.
        setTimeout(done)
      },
    }
  }
  const open = vi.fn(() => later({ result: { transaction } }, 'onsuccess'))
  open.mockImplementationOnce(() => {
    throw new DOMException('', 'UnknownError')
  })
  return { open }
}

test('stars take the place of a record without them, wherever the device has kept it', async () => {
  vi.stubGlobal('indexedDB', databaseThatWakesUp())
  await hold({ ...log, uid: 'reading', outcome: 'no stars yet' }, false)
  // The first version went to `localStorage` because opening failed. Now the database works, yet
  // `keep` must also renew the stored copy: `keptLogs` lists it first, and a stale one would win
  // below.
  await hold({ ...log, uid: 'reading', outcome: 'four stars' }, false)
  vi.unstubAllGlobals()
  const versions = (await keptLogs()).filter(({ uid }) => uid === 'reading')
  expect(versions[0]?.outcome).toBe('four stars')
  localStorage.clear()
})
