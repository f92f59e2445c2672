import { randomUUID } from 'node:crypto'
import { constants, createReadStream } from 'node:fs'
import { open } from 'node:fs/promises'
import { BadRequest, Conflict } from '@feathersjs/errors'
import type { Connection } from '../access/caller'
import { isUuid } from '../access/well-formed'
import type { Settings } from '../settings'
import { beginArrival } from './arrivals'

type Sent = Record<string, unknown>

/** Older pages do not name their files: what such a page sends in parts belongs to its connection. */
const unnamed = new WeakMap<Connection, string>()

/** The name that the page gave its file, and sends with every part. */
export function uidOf({ uid, from }: Sent, connection: Connection): string {
  if (uid !== undefined) {
    if (!isUuid(uid)) throw new BadRequest('A file is named by a UUID')
    return String(uid)
  }
  if (from === 0) unnamed.set(connection, randomUUID())
  return (from !== undefined && unnamed.get(connection)) || randomUUID()
}

/**
 * Keeps a part at its place, where it may come again. Answers how to read a file that has come whole, or with its last
 * part; undefined while more is to come.
 */
export async function takePart(settings: Settings, place: string, { uri, hasMore, ...sent }: Sent) {
  const part = String(uri)
  const from = Number(sent.from ?? 0)
  if (!(Number.isInteger(from) && from >= 0)) throw new BadRequest('A part says at which character it begins')
  const length = from + part.length
  if (length > settings.fileBytes) throw new BadRequest('This file is larger than the server takes')
  if (!from && !hasMore) return () => bytesOf([part], length)
  if (!from) beginArrival(settings, place)
  await write(place, part, from)
  return hasMore ? undefined : () => bytesOf(createReadStream(place, { encoding: 'latin1', highWaterMark }), length)
}

async function write(place: string, part: string, from: number): Promise<void> {
  const file = await open(place, constants.O_WRONLY).catch((error: NodeJS.ErrnoException) => {
    if (error.code !== 'ENOENT') throw error
  })
  try {
    const size = file ? (await file.stat()).size : 0
    if (!file || size < from) throw new Conflict('An earlier part of this file is missing', { arrived: size })
    const { bytesWritten } = await file.write(part, from, 'latin1')
    if (bytesWritten < part.length) throw Object.assign(new Error('A piece was not written'), { code: 'ENOSPC' })
  } finally {
    await file?.close()
  }
}

/** Others take their turn while a large file is worked out. */
const highWaterMark = 1024 * 1024

/** The file in a data URL of so many characters. */
async function bytesOf(pieces: string[] | AsyncIterable<string>, length: number): Promise<Buffer> {
  const file = Buffer.allocUnsafe(Math.ceil((length * 3) / 4))
  let size = 0
  let rest: string | undefined
  for await (const piece of pieces) {
    const text = rest === undefined ? piece.slice(piece.indexOf(',') + 1) : rest + piece
    // Four characters stand for three bytes.
    const whole = text.length - (text.length % 4)
    size += file.write(text.slice(0, whole), size, 'base64')
    rest = text.slice(whole)
  }
  size += file.write(rest ?? '', size, 'base64')
  return file.subarray(0, size)
}
