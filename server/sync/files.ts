/*
 * Moves the files of uploads between two servers and tells which of them are still to come.
 * findMissingFiles names those to fetch, readPiece reads them bit by bit where they are, and
 * writePiece appends each piece in the waiting room of the school. placeFile then moves the whole
 * file among the uploads. A file counts as whole by its size alone, and its pieces must come in
 * order.
 */
import { mkdir, open, rename, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { BadRequest, NotFound } from '@feathersjs/errors'
import { Type } from '@feathersjs/typebox'
import { MEDIA_TASK_MEGABYTES } from '@records/work/largest-files'
import { checkValue } from '../database/records'
import { sql } from '../database/sql'
import { findInstalledFile } from '../files/installed-file'
import { keepNames } from '../files/keep-file'
import { filePlaces } from '../files/places'
import type { SchoolCall } from '../hosted/school-call'

// The file of an upload travels in pieces, ahead of its record, and waits in a hidden folder until that has arrived.

/** In Base64 a third more: most proxies in front of a hosted server pass requests of up to 1 MB. */
export const PIECE_BYTES = 512 * 1024

interface Place {
  id: string
  offset: number
}
/**
 * The id becomes a file name, so it may hold no slash or dot: `../x` is refused.
 */
const UploadId = Type.String({ pattern: '^[\\w-]{1,64}$' })
const Place = Type.Object({
  id: UploadId,
  offset: Type.Integer({ minimum: 0, maximum: MEDIA_TASK_MEGABYTES * 1024 * 1024 }),
})

/**
 * Each school has its own folder, so clearing one leaves the files of other schools waiting. It
 * lies within the uploads, which lets placeFile move a file by a mere rename.
 */
const waitingRoom = ({ settings, site_uuid }: SchoolCall) => join(filePlaces(settings).uploads, '.arriving', site_uuid)

/**
 * beginRun calls this, so pieces left from a run that broke off are not continued. A folder that
 * does not exist is no error.
 */
export const clearWaitingRoom = (call: SchoolCall) => rm(waitingRoom(call), { recursive: true, force: true })

const Files = Type.Array(Type.Object({ id: UploadId, size: Type.Integer() }))

/** The ids of those that this server does not have whole. */
export async function findMissingFiles(call: SchoolCall, { files }: { files: { id: string; size: number }[] }) {
  checkValue(Files, files, 'files')
  const { uploads } = filePlaces(call.settings)
  const isMissing = await Promise.all(files.map(async ({ id, size }) => (await sizeOf(join(uploads, id))) !== size))
  return files.flatMap(({ id }, place) => (isMissing[place] ? [id] : []))
}

/** In Base64; null where the file is gone. */
export async function readPiece({ database, settings, site_uuid }: SchoolCall, place: Place): Promise<string | null> {
  checkValue(Place, place, 'piece')
  // No columns are needed: a row found is an empty object, which still counts as true. An upload
  // of another school gives null, like a missing one.
  const [own] = await database.rows(sql`SELECT FROM uploads WHERE id = ${place.id} AND site_uuid = ${site_uuid}`)
  const found = own && (await findInstalledFile([filePlaces(settings).uploads], place.id))
  if (!found) return null
  const file = await open(join(found.folder, found.path))
  const piece = Buffer.allocUnsafe(PIECE_BYTES)
  // The buffer is not cleared beforehand, so only the bytes read may go out. From the end of the
  // file onwards that is none, and the answer is an empty text, not null.
  const { bytesRead } = await file.read(piece, 0, PIECE_BYTES, place.offset).finally(() => file.close())
  return piece.toString('base64', 0, bytesRead)
}

export async function writePiece(call: SchoolCall, { piece, ...place }: Place & { piece: string }): Promise<null> {
  checkValue(Place, place, 'piece')
  const bytes = Buffer.from(String(piece), 'base64')
  if (bytes.length > PIECE_BYTES) throw new BadRequest('This is more than a piece.')
  await mkdir(waitingRoom(call), { recursive: true })
  const path = join(waitingRoom(call), place.id)
  // A second piece at 524288 needs exactly that many bytes to be there. Sent again after it was
  // written, it is refused, but a piece at 0 can start the file anew.
  if (place.offset && (await sizeOf(path)) !== place.offset)
    throw new BadRequest('The piece before this one is missing.')
  // `r+` keeps the earlier pieces, while `w` empties the file.
  const file = await open(path, place.offset ? 'r+' : 'w')
  try {
    await file.write(bytes, 0, bytes.length, place.offset)
    await file.sync()
  } finally {
    await file.close()
  }
  return null
}

export async function placeFile(call: SchoolCall, id: string, size: number): Promise<void> {
  checkValue(UploadId, id, 'upload')
  const { uploads } = filePlaces(call.settings)
  const [waiting, placed] = [join(waitingRoom(call), id), join(uploads, id)]
  // When a record comes again, its file may have been moved already: then nothing waits, and the
  // placed one of the right size will do.
  if ((await sizeOf(waiting)) === size) {
    await rename(waiting, placed)
    await keepNames(uploads)
  } else if ((await sizeOf(placed)) !== size) throw new NotFound('its file has not arrived whole')
}

/**
 * Undefined where there is no file, which equals no size, not even 0.
 */
const sizeOf = async (path: string) => (await stat(path).catch(() => undefined))?.size
