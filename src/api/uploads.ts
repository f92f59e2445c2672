import { uid } from 'quasar'
import { useSession } from '@/store/session'
import { errorCode } from './refusals'
import { withProgress } from './sent-so-far'
import { app } from './server-client'
import type { Services } from './services'

type About = Omit<Parameters<Services['uploads']['create']>[0], 'uid' | 'uri' | 'from' | 'hasMore'>

/** Characters. So much passes on the poorest line before its silence counts as a dead connection. */
const FIRST_PART = 64 * 1024
/**
 * Behind a longer message a slow line could not answer the server's pings in time, and would be dropped; and most proxies
 * pass requests of up to 1 MB, in which each message travels where they let no web socket through.
 */
const LARGEST_PART = 512 * 1024
/** Milliseconds that a part should take: much longer than its way there and back, and not as long as a bad spell. */
const PACE = 1_000

/**
 * So often is a part sent before its file is given up. Without a line each try waits for a new one, so this is some four
 * minutes, in which a router starts again. They are counted, since a device that sleeps does not try.
 */
const MOST_TRIES = 12
const TRY_AGAIN_AFTER = 2_000
/** No dead line takes so long to show: a try that has was the server's work, or the device has slept. */
const LONG_TRY = 60_000

/** The name by which both sides know a file, and how much of it the server has. Sent again, it goes on there. */
interface Journey {
  uid: string
  arrived: number
  sender: string | undefined
}
const journeys = new WeakMap<Blob, Journey>()

/** One large file after the other: the first is through the sooner. */
let turn: Promise<unknown> = Promise.resolve()

/** Whoever waits for files to arrive, and begins anew with every part. */
const patient = new Set<() => void>()

/** Sends a file, a large one in parts, and answers its id. */
export async function createUpload(file: Blob, about: About): Promise<string> {
  const journey = journeys.get(file) ?? { uid: uid(), arrived: 0, sender: useSession().auth.user?.uid }
  journeys.set(file, journey)
  const uri = await readAsDataUrl(file)
  const send = (tell?: (arrived: number) => void) => sendInParts(uri, journey, about, tell)
  if (uri.length <= FIRST_PART) return send()
  const sending = withProgress(uri.length, (tell) => turn.then(() => send(tell)))
  turn = sending.catch(() => undefined)
  return sending
}

/**
 * Each part has its place, however often it comes and over whatever connection. The end of a large file has nothing of
 * it: the server may work on the file for minutes, and is asked again where the line breaks meanwhile.
 */
async function sendInParts(uri: string, journey: Journey, about: About, tell?: (arrived: number) => void) {
  let length = FIRST_PART
  for (let tries = 1; ; tries++) {
    if (useSession().auth.user?.uid !== journey.sender) throw new Error('Whoever sent this file has signed out')
    const { uid, arrived: from } = journey
    const part = uri.slice(from, from + length)
    const hasMore = uri.length > FIRST_PART && part !== ''
    const began = performance.now()
    try {
      const { id } = await app.service('uploads').create({ ...about, uid, uri: part, from, hasMore })
      patient.forEach((beginAnew) => beginAnew())
      if (!hasMore) return id
      journey.arrived += part.length
      tell?.(journey.arrived)
      const inPace = (part.length * PACE) / (performance.now() - began)
      length = Math.round(Math.min(Math.max(inPace, FIRST_PART), LARGEST_PART))
      tries = 0
    } catch (error) {
      journey.arrived = whereToGoOn(error) ?? from
      if (performance.now() - began > LONG_TRY) tries = 0
      if (tries === MOST_TRIES) throw error
      length = FIRST_PART
      await new Promise((end) => setTimeout(end, TRY_AGAIN_AFTER))
    }
  }
}

/** Undefined where the part is to be sent again. What the server refuses ends the journey. */
function whereToGoOn(error: unknown): number | undefined {
  const arrived = (error as { data?: { arrived?: number } }).data?.arrived
  if (arrived === undefined && (errorCode(error) ?? 500) < 500) throw error
  return arrived
}

/** The form in which files travel. */
export function readAsDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

/** The promise's answer, or a failure when for so many milliseconds neither it nor a part of any file has come through. */
export function whileSending<Answer>(milliseconds: number, promise: Promise<Answer>): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout> | undefined
  let beginAnew = () => {}
  const late = new Promise<never>((_resolve, reject) => {
    beginAnew = () => {
      clearTimeout(timer)
      timer = setTimeout(() => reject(new Error('The server does not answer')), milliseconds)
    }
  })
  beginAnew()
  patient.add(beginAnew)
  return Promise.race([promise, late]).finally(() => {
    clearTimeout(timer)
    patient.delete(beginAnew)
  })
}
