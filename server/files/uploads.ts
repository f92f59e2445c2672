/*
 * Takes in a file part by part, and keeps it once the last part is there. `create` first checks
 * who sends what, then derives the id, hands the part to `takePart`, and passes the finished file
 * either to `packages.install` or to `keepSent`, which checks its size and content before
 * `keepUpload` stores it. As the id depends only on sender and file, a repeated call finds what an
 * earlier one has kept and gives the same answer.
 */
import { createHmac, randomBytes } from 'node:crypto'
import { rm } from 'node:fs/promises'
import { BadRequest, Forbidden } from '@feathersjs/errors'
import { MEDIA_TASK_MEGABYTES, RECORDING_MEGABYTES } from '@records/work/largest-files'
import type { Upload } from '@records/work/upload'
import type { UserProfile } from '@records/people/user-profile'
import { mayCall } from '../access/access'
import type { Call, Caller } from '../access/caller'
import { countTry } from '../access/secrets/tries'
import type { SiteServer, Store } from '../access/site-server'
import type { Database } from '../database/connection'
import { insertRecord } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { placeOfParts } from './arrivals'
import { keepFile } from './keep-file'
import { isRecording, mediaType } from './media-type'
import { filePlaces } from './places'
import { takePart, uidOf } from './upload-parts'

const pictures = ['image/gif', 'image/jpeg', 'image/png']

/** What may be sent, and how much of it. */
const accepted: Record<Upload['type'], { files: string; types: string[]; megabytes: number }> = {
  recording: { files: 'WAV recordings', types: ['audio/wav'], megabytes: RECORDING_MEGABYTES },
  profile_pic: { files: 'GIF, JPEG and PNG pictures', types: pictures, megabytes: 10 },
  mediaTask: {
    files: 'GIF, JPEG, PNG, OGG, MP3, MP4 and WebM files',
    types: [...pictures, 'application/ogg', 'audio/mpeg', 'video/mp4', 'video/webm'],
    megabytes: MEDIA_TASK_MEGABYTES,
  },
}

/** What becomes of a product's package: of all that is sent, it alone says no `type`. */
interface Packages {
  /**
   * Returns nothing, so throwing is its way to refuse.
   */
  checkKeeper(caller: Caller): void
  isInstalled(id: string): Promise<boolean>
  /**
   * Gets a function instead of the bytes, so that nothing is read before it is asked for.
   */
  install(caller: Caller, id: string, zip: () => Promise<Buffer>): Promise<void>
}

/** Keeps what people record or choose from their device. Its id is its address and its only protection. */
export const uploads = (site: SiteServer, packages: Packages) => ({
  // Answers an empty object while more parts are to come, and the id once the file is kept. The
  // sender is checked again at each part, before anything is written.
  async create(sent: Record<string, unknown>, { caller, connection }: Call): Promise<Partial<Pick<Upload, 'id'>>> {
    const { database, settings } = site
    const { type, user_id, hasMore } = sent
    const isPackage = type === undefined
    if (isPackage) packages.checkKeeper(caller)
    else await checkSender(database, caller, type, user_id)

    const id = idOf(site, caller, uidOf(sent, connection))
    // The last part comes again where its answer was lost.
    const isDone = async () => !hasMore && (isPackage ? packages.isInstalled(id) : isKept(database, id))
    // With `hasMore` set this is false without a query.
    if (await isDone()) return { id }

    const parts = placeOfParts(settings, caller.uid, id)
    try {
      const file = await takePart(settings, parts, sent)
      if (!file) return {}
      if (isPackage) await packages.install(caller, id, file)
      else await keepSent(site, caller, { id, type: type as Upload['type'] }, file)
    } catch (error) {
      // It came twice at once, and the other one was quicker.
      if (await isDone()) return { id }
      const isDiskFull = (error as NodeJS.ErrnoException).code === 'ENOSPC'
      // As a BadRequest a full disk also leads to the removal below. Other errors, such as the 409
      // for a gap, leave the parts in place, so that the sender can go on.
      const refusal = isDiskFull ? new BadRequest("The server's disk is full.") : error
      // No page sends it again. What has come of it would keep a full disk full, and the database from writing.
      if (refusal instanceof BadRequest) await rm(parts, { force: true })
      throw refusal
    }
    // Comes after keeping: if keeping is cut short, the parts are still there for another try.
    await rm(parts, { force: true })
    return { id }
  },
})

/** One file of a sender has one id, however often it is sent. Nobody else can guess it. */
const idOf = ({ tokenSecret }: SiteServer, { uid }: Caller, file: string) =>
  createHmac('sha256', tokenSecret).update(`upload ${uid} ${file}`).digest('base64url').slice(0, 32)

const isKept = async (database: Database, id: string) =>
  (await database.rows(sql`SELECT FROM uploads WHERE id = ${id}`)).length > 0

/**
 * Runs once for a whole file, not for each part.
 */
async function keepSent(
  site: SiteServer,
  { uid: owner_uid, site_uuid }: Caller,
  { id, type }: Pick<Upload, 'id' | 'type'>,
  read: () => Promise<Buffer>,
): Promise<void> {
  // Counted before the file is read, so a file that is refused below counts as well.
  await countTry(site.database, { kind: 'upload', account: owner_uid })
  const { files, types, megabytes } = accepted[type]
  const file = await read()
  // For 10 MB the bound is 10,485,760 bytes, and a file of exactly that size passes.
  if (file.length > megabytes * 1024 * 1024) throw new BadRequest(`A file may have up to ${megabytes} MB`)
  const mime_type = mediaType(file)
  // The type is found from the bytes. A recording must also pass `isRecording`, since not each WAV
  // file will do: one with 24 bits is refused.
  if (!mime_type || !types.includes(mime_type) || (type === 'recording' && !isRecording(file))) {
    throw new BadRequest(`Only ${files} can be sent here`)
  }
  await keepUpload(site, { id, type, owner_uid, site_uuid, mime_type }, file)
}

/**
 * 24 bytes give 32 characters of base64url, as long as the ids that `idOf` cuts.
 */
export const newUploadId = () => randomBytes(24).toString('base64url')

export async function keepUpload(
  { database, settings }: Store,
  upload: Pick<Upload, 'id' | 'type' | 'owner_uid' | 'site_uuid' | 'mime_type'>,
  file: Buffer,
): Promise<void> {
  // The file goes first. A row without its file would make `isKept` answer that all is done.
  await keepFile(filePlaces(settings).uploads, upload.id, file)
  await insertRecord(database, tables.uploads, { ...upload, size: file.length })
}

async function checkSender(database: Database, caller: Caller, type: unknown, profileId: unknown) {
  // `hasOwn` keeps out inherited names such as 'toString'. `create` relies on this check when it
  // treats `type` as a known one.
  const isKnown = typeof type === 'string' && Object.hasOwn(accepted, type)
  if (!isKnown) throw new BadRequest('Only recordings, profile pictures and media of tasks can be sent')
  if (type === 'mediaTask' && !mayCall(caller, 'tasks', 'create')) throw new Forbidden('You make no tasks')
  if (type === 'profile_pic') {
    // Anything that is no number becomes 0 here instead of NaN.
    const [profile] = await database.rows<UserProfile>(sql`
      SELECT user_uid FROM user_profile WHERE id = ${Number(profileId) || 0} AND site_uuid = ${caller.site_uuid}`)
    // A profile that is missing or belongs to another site is refused in the same words as
    // somebody else's. A manager may change any profile of the own site.
    const mayChange = profile && (caller.kind === 'manager' || profile.user_uid === caller.uid)
    if (!mayChange) throw new Forbidden('This is the profile of somebody else')
  }
}
