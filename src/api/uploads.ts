import { errorCode } from './refusals'
import { app } from './server-client'
import type { Services } from './services'

type Sent = Parameters<Services['uploads']['create']>[0]

/** Characters. So much passes on the poorest line before its silence counts as a dead connection. */
const FIRST_PART = 64 * 1024
/**
 * Behind a longer message a slow line could not answer the server's pings in time, and would be dropped; and most proxies
 * pass requests of up to 1 MB, in which each message travels where they let no web socket through.
 */
const LARGEST_PART = 512 * 1024
/** Milliseconds that a part should take: much longer than its way there and back, and not as long as a bad spell. */
const PACE = 1_000

/** The server gathers one file at a time. */
let turn: Promise<unknown> = Promise.resolve()

/** Whoever waits for files to arrive, and begins anew with every part. */
const patient = new Set<() => void>()

/** Sends a file, a large one in parts, and answers its id. */
export async function createUpload(sent: Sent): Promise<string> {
  if (sent.uri.length <= FIRST_PART) return (await app.service('uploads').create(sent)).id
  const sending = turn.then(() => sendInParts(sent).catch((error) => sendOnceMore(sent, error)))
  turn = sending.catch(() => undefined)
  return sending
}

/** What has arrived goes with its connection: on the next one, the file begins anew. */
function sendOnceMore(sent: Sent, error: unknown): Promise<string> {
  const isConnectionLost = [undefined, 409].includes(errorCode(error))
  if (!isConnectionLost) throw error
  return sendInParts(sent)
}

async function sendInParts({ uri, ...about }: Sent): Promise<string> {
  for (let from = 0, length = FIRST_PART; ;) {
    const part = uri.slice(from, from + length)
    const hasMore = from + length < uri.length
    const began = performance.now()
    const { id } = await app.service('uploads').create({ ...about, uri: part, from, hasMore })
    patient.forEach((beginAnew) => beginAnew())
    if (!hasMore) return id
    from += length
    const inPace = (length * PACE) / (performance.now() - began)
    length = Math.round(Math.min(Math.max(inPace, FIRST_PART), LARGEST_PART))
  }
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
