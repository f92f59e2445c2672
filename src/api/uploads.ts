import { app } from './server-client'
import type { Services } from './services'

type Sent = Parameters<Services['uploads']['create']>[0]

/**
 * Characters. Behind a longer message a slow line could not answer the server's pings in time, and would be dropped;
 * and most proxies pass requests of up to 1 MB, in which each message travels where they let no web socket through.
 */
const PART = 512 * 1024

/** The server gathers one file at a time. */
let turn: Promise<unknown> = Promise.resolve()

/** Sends a file, a large one in parts, and answers its id. */
export async function createUpload(sent: Sent): Promise<string> {
  if (sent.uri.length <= PART) return (await app.service('uploads').create(sent)).id
  const sending = turn.then(() => sendInParts(sent))
  turn = sending.catch(() => undefined)
  return sending
}

async function sendInParts({ uri, ...about }: Sent): Promise<string> {
  for (let from = 0; ; from += PART) {
    const hasMore = from + PART < uri.length
    const { id } = await app.service('uploads').create({ ...about, uri: uri.slice(from, from + PART), from, hasMore })
    if (!hasMore) return id
  }
}
