import type { UserLog } from '@records/work/user-log'
import { within } from './within'

export type NewUserLog = Pick<UserLog, 'actor' | 'verb' | 'target' | 'context' | 'outcome' | 'session_uid'> & {
  uid?: string
}
export type WaitingLog = NewUserLog & {
  uid: string
  /** When it was done, which may be days before it arrives. */
  createdAt?: string
  /** The page that may still complete it. */
  heldBy?: string
  /** Of an exam, the sitting whose record comes first is the one that counts. */
  isExam?: boolean
}

const WAITING = 'waiting-logs'
/** Never sent again, and never thrown away: whoever looks after the school's server can still get at them. */
const REFUSED = 'refused-logs'
/** Milliseconds. Some browsers never answer, and some forget how after a sleep. */
const PATIENCE = 2_000
/** On the disk when it counts as kept: a power cut takes nothing. Browsers that do not know this ignore it. */
const ON_DISK = ['readwrite', { durability: 'strict' }] as unknown as ['readwrite']

let database: Promise<IDBDatabase> | undefined

function open(): Promise<IDBDatabase> {
  database ??= new Promise((resolve, reject) => {
    const opening = indexedDB.open('lab', 1)
    opening.onupgradeneeded = () => opening.result.createObjectStore(WAITING)
    opening.onsuccess = () => resolve(opening.result)
    opening.onerror = () => reject(opening.error)
  })
  return database
}

type Change = (logs: WaitingLog[]) => WaitingLog[]

/** Reads and writes in one go: no tab writes over what another has just kept. */
async function inDatabase(change?: Change, key = WAITING): Promise<WaitingLog[]> {
  const opened = await open()
  return new Promise((resolve, reject) => {
    const transaction = change ? opened.transaction(WAITING, ...ON_DISK) : opened.transaction(WAITING)
    const store = transaction.objectStore(WAITING)
    let logs: WaitingLog[] = []
    const reading: IDBRequest<string | undefined> = store.get(key)
    reading.onsuccess = () => {
      logs = JSON.parse(reading.result ?? '[]') as WaitingLog[]
      if (!change) return
      logs = change(logs)
      store.put(JSON.stringify(logs), key)
    }
    transaction.oncomplete = () => resolve(logs)
    transaction.onabort = () => reject(transaction.error)
  })
}

/** Undefined where the browser has no database, or none that takes anything. */
async function tryDatabase(change?: Change, key?: string): Promise<WaitingLog[] | undefined> {
  try {
    return await within(PATIENCE, inDatabase(change, key))
  } catch (error) {
    console.warn('The database of this browser cannot be used', error)
    database = undefined
    return undefined
  }
}

/**
 * The second choice. A killed browser may not have written it to the disk yet, but it takes a log at once: from a page
 * that is being closed, too. The application's last version kept all of them here.
 */
const inStorage = (key = WAITING) => JSON.parse(localStorage.getItem(key) ?? '[]') as WaitingLog[]

/** What this page has made and the server lacks, whether the device has taken it or not. */
let inThisPage: WaitingLog[] = []

export const logsOfThisPage = () => inThisPage

/** In the order in which they were kept. */
export async function keptLogs(): Promise<WaitingLog[]> {
  return [...inStorage(), ...((await tryDatabase()) ?? []), ...inThisPage]
}

/** With the log in the place of what it was before. */
const withLog = (log: WaitingLog) => (logs: WaitingLog[]) =>
  logs.some(({ uid }) => uid === log.uid) ? logs.map((other) => (other.uid === log.uid ? log : other)) : [...logs, log]

const without = (gone: WaitingLog) => (logs: WaitingLog[]) => logs.filter(({ uid }) => uid !== gone.uid)

let lastStep: Promise<unknown> = Promise.resolve()

/** One after the other: what is forgotten is not kept by an earlier, slower step. */
function inTurn<Answer>(step: () => Promise<Answer>): Promise<Answer> {
  const turn = lastStep.then(step, step)
  lastStep = turn
  return turn
}

/** Answers false when the log goes with the page. */
export function keep(log: WaitingLog): Promise<boolean> {
  inThisPage = withLog(log)(inThisPage)
  return inTurn(async () => {
    // The storage is read first: what the database did not take in time lies there, as it was before.
    const isStored = inStorage().some(({ uid }) => uid === log.uid) && keepAtOnce(log)
    return Boolean(await tryDatabase(withLog(log))) || isStored || keepAtOnce(log)
  })
}

export function keepAtOnce(log: WaitingLog, key = WAITING): boolean {
  try {
    localStorage.setItem(key, JSON.stringify(withLog(log)(inStorage(key))))
    return true
  } catch (error) {
    console.warn('The storage of this device is full', error, log)
    return false
  }
}

/** One that was refused for its size would fill the storage. */
export const setAside = async (log: WaitingLog): Promise<boolean> =>
  Boolean(await tryDatabase(withLog(log), REFUSED)) || keepAtOnce(log, REFUSED)

export function forget(log: WaitingLog): Promise<void> {
  inThisPage = without(log)(inThisPage)
  return inTurn(async () => {
    const stored = inStorage()
    const others = without(log)(stored)
    // A full storage takes less, but nothing new.
    if (others.length < stored.length) localStorage.setItem(WAITING, JSON.stringify(others))
    await tryDatabase(without(log))
  })
}
