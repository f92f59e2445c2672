import { uid } from 'quasar'
import { shallowRef } from 'vue'
import { useSession } from '@/store/session'
import { serverTime } from '@/store/stopwatch'
import {
  forget,
  keep,
  keepAtOnce,
  keptLogs,
  logsOfThisPage,
  setAside,
  type NewUserLog,
  type WaitingLog,
} from './kept-logs'
import { findGone, thisPage } from './living-pages'
import { isRefusedForGood } from './refusals'
import { app, client, lineIsBack, socket } from './server-client'
import { within } from './within'

const ANSWER_TIMEOUT = 10_000
const PATIENCE = 4_000
const TRY_AGAIN_AFTER = 30_000

/**
 * What a learner did waits on the device until the server has it, through reloads, crashes and sign-outs. Each record
 * has its id from the start, by which the server knows one that it already has: nothing is lost and nothing is written
 * twice.
 */
const waitingLog = (log: NewUserLog): WaitingLog => ({
  ...log,
  uid: log.uid ?? uid(),
  createdAt: serverTime()?.toISOString(),
})

export const hasWaitingLogs = async (actor: string) => (await keptLogs()).some((log) => log.actor === actor)

/** Keeps what this page can still complete. It is sent by `sendOrKeep`, or once the page is gone. */
export const hold = (log: NewUserLog, isExam: boolean) => keep({ ...waitingLog(log), heldBy: thisPage, isExam })

/** Where the record is. What is not on the device when it waits for the server goes with the page. */
export type Whereabouts = 'on the server' | 'on the device' | 'in this page'

/** A record that still waits after a moment is sent as soon as possible. */
export async function sendOrKeep(log: NewUserLog, isExam = false): Promise<Whereabouts> {
  const waiting = { ...waitingLog(log), isExam }
  const keeping = keep(waiting)
  await sendForAMoment()
  const isKept = await keeping
  if (!(await keptLogs()).some((other) => other.uid === waiting.uid)) return 'on the server'
  return isKept ? 'on the device' : 'in this page'
}

/** The page is being closed: the record goes out if the line is quick, and otherwise waits for the next sign-in. */
export function sendFromClosingPage(log: NewUserLog): void {
  const waiting = waitingLog(log)
  keepAtOnce(waiting)
  if (socket.connected) send(waiting).catch((error) => console.warn('The record waits on this device', error))
}

let sending: Promise<void> | undefined
/** Kept since the list was last read. */
let hasNews = false

export function sendWaitingLogs(): Promise<void> {
  hasNews = true
  sending ??= sendEach()
  return sending
}

/** Nobody is held up by a slow line: what is not sent by then goes on being sent. */
export const sendForAMoment = () =>
  Promise.race([sendWaitingLogs(), new Promise<void>((resolve) => setTimeout(resolve, PATIENCE))])

/**
 * Resolves when the server has what this page has made in a sitting, for whoever is about to read it there. A round of
 * sending ends where there is no line, and gives up an answer that comes late: here each waits as long as any call.
 */
export async function sendSitting(sitting: string): Promise<void> {
  const waiting = () => logsOfThisPage().filter(({ session_uid }) => session_uid === sitting)
  await sendWaitingLogs()
  if (!waiting().length) return
  await lineIsBack()
  await sendWaitingLogs()
  for (const log of waiting()) await sendOnce(log)
}

async function sendEach(): Promise<void> {
  const tried = new Set<string>()
  try {
    while (hasNews) {
      hasNews = false
      for (let log = await nextLog(tried); log && socket.connected; log = await nextLog(tried)) {
        tried.add(log.uid)
        await deliver(log)
      }
    }
  } finally {
    sending = undefined
  }
}

async function deliver(log: WaitingLog): Promise<void> {
  try {
    await within(ANSWER_TIMEOUT, sendOnce(log))
  } catch (error) {
    if (isRefusedForGood(error)) await refuse(log, error)
    else console.warn('A record waits on this device, the server did not take it', error)
  }
}

/** An answer that comes when nobody waits for it any more counts too. */
async function sendOnce(log: WaitingLog): Promise<void> {
  await send(log)
  await forget(log)
}

const send = ({ heldBy: _page, isExam: _exam, ...log }: WaitingLog) => app.service('user-logs').create(log)

/** Pages that held a record, and are gone: it is as complete as it will ever be. */
const gone = new Set<string>()

async function nextLog(tried: Set<string>): Promise<WaitingLog | undefined> {
  const isNext = (log: WaitingLog) =>
    log.actor === useSession().auth.user?.uid && !tried.has(log.uid) && (!log.heldBy || gone.has(log.heldBy))
  // Without a look at the device: the next screen is about to ask for it.
  const justDone = logsOfThisPage().find((log) => isNext(log) && !log.isExam)
  if (justDone) return justDone

  const logs = await keptLogs()
  /** The same exam is answered in another tab: what was told first must also arrive first. */
  const isOvertaken = ({ isExam, actor, target, session_uid }: WaitingLog) =>
    isExam && logs.some((log) => log.actor === actor && log.target === target && log.session_uid !== session_uid)
  return logs.find((log) => isNext(log) || (isOvertaken(log) && isNext({ ...log, heldBy: undefined })))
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

async function refuse(log: WaitingLog, error: unknown): Promise<void> {
  await setAside(log)
  await forget(log)
  const sitting = log.session_uid || log.uid
  if (sitting !== refusedRecord.value?.sitting) refusedRecord.value = { sitting, error }
}

async function sendAll(): Promise<void> {
  await sendWaitingLogs()
  const holders = (await keptLogs()).flatMap(({ heldBy }) => heldBy ?? [])
  for (const page of await findGone(holders)) gone.add(page)
  if (gone.size) await sendWaitingLogs()
}

// A moment later the store knows who has signed in.
client.on('authenticated', () => setTimeout(() => void sendAll()))
setInterval(() => void sendAll(), TRY_AGAIN_AFTER)
