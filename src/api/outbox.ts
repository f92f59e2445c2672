import type { UserLog } from '@records/work/user-log'
import { uid } from 'quasar'
import { shallowRef } from 'vue'
import { useSession } from '@/store/session'
import { serverTime } from '@/store/stopwatch'
import { isRefusedForGood } from './refusals'
import { app, client, socket } from './server-client'
import { within } from './within'

export type NewUserLog = Pick<UserLog, 'actor' | 'verb' | 'target' | 'context' | 'outcome' | 'session_uid'> & {
  uid?: string
}
type WaitingLog = NewUserLog & {
  uid: string
  /** When it was done, which may be days before it arrives. */
  createdAt?: string
}

const WAITING = 'waiting-logs'
/** Never sent again, and never thrown away: whoever looks after the school's server can still get at them. */
const REFUSED = 'refused-logs'
const ANSWER_TIMEOUT = 10_000
/** A learner goes on after this, while the records are still being sent. */
const PATIENCE = 4_000
const TRY_AGAIN_AFTER = 30_000

/**
 * What a learner did waits here until the server has it, through reloads and sign-outs. Each record has its id from
 * the start, by which the server knows one that it already has: nothing is lost and nothing is written twice.
 */
function storedLogs(key = WAITING): WaitingLog[] {
  return JSON.parse(localStorage.getItem(key) ?? '[]') as WaitingLog[]
}

function store(logs: WaitingLog[], key = WAITING): void {
  localStorage.setItem(key, JSON.stringify(logs))
}

/** What a full storage does not take; it waits as long as the page is open. */
let unstored: WaitingLog[] = []

const waitingLogs = () => [...storedLogs(), ...unstored]

export const hasWaitingLogs = (actor: string) => waitingLogs().some((log) => log.actor === actor)

/** Answers false while the record still waits on this device; it is then sent as soon as possible. */
export async function sendOrKeep(log: NewUserLog): Promise<boolean> {
  const waiting = { ...log, uid: log.uid ?? uid(), createdAt: serverTime()?.toISOString() }
  try {
    store([...storedLogs(), waiting])
  } catch (error) {
    console.warn('The storage of this device is full', error)
    unstored.push(waiting)
  }
  await Promise.race([sendWaitingLogs(), new Promise((resolve) => setTimeout(resolve, PATIENCE))])
  return !waitingLogs().some((other) => other.uid === waiting.uid)
}

const onArrival = new Map<string, () => void>()

/** Resolves when the server has the record with this id, however late; never if the page is closed before. */
export const arrivalOf = (logUid: string) => new Promise<void>((resolve) => onArrival.set(logUid, resolve))

let sending: Promise<void> | undefined

export function sendWaitingLogs(): Promise<void> {
  sending ??= sendEach().finally(() => (sending = undefined))
  return sending
}

async function sendEach(): Promise<void> {
  const sent = new Set<string>()
  const next = () => waitingLogs().find((log) => log.actor === useSession().auth.user?.uid && !sent.has(log.uid))
  for (let log = next(); log && socket.connected; log = next()) {
    sent.add(log.uid)
    try {
      await within(ANSWER_TIMEOUT, app.service('user-logs').create(log))
      stopWaiting(log)
      onArrival.get(log.uid)?.()
      onArrival.delete(log.uid)
    } catch (error) {
      if (isRefusedForGood(error)) setAside(log, error)
      else console.warn('A record waits on this device, the server did not take it', error)
    }
  }
}

function stopWaiting({ uid }: WaitingLog): void {
  unstored = unstored.filter((other) => other.uid !== uid)
  const stored = storedLogs()
  const others = stored.filter((other) => other.uid !== uid)
  // A full storage takes less, but nothing new.
  if (others.length < stored.length) store(others)
}

export const NOT_ACCEPTED = 'Your answers were not accepted. They are kept on this device: please tell your teacher.'

interface Refusal {
  sitting: string
  error: unknown
  /** The screen itself says so, and no notice is needed. */
  isTold?: boolean
}

/** The last refusal to tell the learner of: one for each sitting, however many records it has. */
export const refusedRecord = shallowRef<Refusal>()

function setAside(log: WaitingLog, error: unknown): void {
  stopWaiting(log)
  try {
    store([...storedLogs(REFUSED), log], REFUSED)
  } catch (full) {
    console.warn('The storage of this device is full', full, log)
  }
  const sitting = log.session_uid || log.uid
  if (sitting !== refusedRecord.value?.sitting) refusedRecord.value = { sitting, error }
}

// A moment later the store knows who has signed in.
client.on('authenticated', () => setTimeout(() => void sendWaitingLogs()))
setInterval(() => void sendWaitingLogs(), TRY_AGAIN_AFTER)
