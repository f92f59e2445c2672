import { randomBytes } from 'node:crypto'
import { setImmediate } from 'node:timers/promises'
import { BadRequest, Forbidden } from '@feathersjs/errors'
import { MEDIA_TASK_MEGABYTES, RECORDING_MEGABYTES, type Upload } from '@records/work/upload'
import type { UserProfile } from '@records/people/user-profile'
import { mayCall } from '../access/access'
import type { Call, Caller } from '../access/caller'
import { countTry } from '../access/secrets/tries'
import type { SiteServer, Store } from '../access/site-server'
import type { Database } from '../database/connection'
import { insertRecord } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { keepFile } from './keep-file'
import { isRecording, mediaType } from './media-type'
import { filePlaces } from './places'
import { wholeUri } from './upload-parts'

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
type InstallPackage = (site: SiteServer, caller: Caller, read: () => Promise<Buffer>) => Promise<Pick<Upload, 'id'>>

/** Keeps what people record or choose from their device. Its id is its address and its only protection. */
export const uploads = (site: SiteServer, installPackage: InstallPackage) => ({
  async create(sent: Record<string, unknown>, { caller, connection }: Call): Promise<Partial<Pick<Upload, 'id'>>> {
    const { database, settings, presence } = site
    const { type, user_id } = sent
    const uri = wholeUri(sent, connection, presence.connectionsOf(caller.uid), settings.fileBytes)
    if (uri === undefined) return {}
    if (type === undefined) return installPackage(site, caller, () => bytesOf(uri))
    if (!isKnown(type)) throw new BadRequest('Only recordings, profile pictures and media of tasks can be sent')
    await checkSender(database, caller, type, user_id)
    await countTry(database, { kind: 'upload', account: caller.uid })

    const { files, types, megabytes } = accepted[type]
    const file = await bytesOf(uri)
    if (file.length > megabytes * 1024 * 1024) throw new BadRequest(`A file may have up to ${megabytes} MB`)
    const mime_type = mediaType(file)
    if (!mime_type || !types.includes(mime_type) || (type === 'recording' && !isRecording(file))) {
      throw new BadRequest(`Only ${files} can be sent here`)
    }

    const id = newUploadId()
    await keepUpload(site, { id, type, owner_uid: caller.uid, site_uuid: caller.site_uuid, mime_type }, file)
    return { id }
  },
})

export const newUploadId = () => randomBytes(24).toString('base64url')

export async function keepUpload(
  { database, settings }: Store,
  upload: Pick<Upload, 'id' | 'type' | 'owner_uid' | 'site_uuid' | 'mime_type'>,
  file: Buffer,
): Promise<void> {
  await keepFile(filePlaces(settings).uploads, upload.id, file)
  await insertRecord(database, tables.uploads, { ...upload, size: file.length })
}

/** A multiple of four characters, which stand for three bytes. */
const CHARACTERS_AT_ONCE = 1024 * 1024

/** The file in a data URL. Others take their turn while a large one is worked out. */
async function bytesOf(uri: string): Promise<Buffer> {
  const begin = uri.indexOf(',') + 1
  const file = Buffer.allocUnsafe(Math.ceil(((uri.length - begin) * 3) / 4))
  let size = 0
  for (let from = begin; from < uri.length; from += CHARACTERS_AT_ONCE) {
    size += file.write(uri.slice(from, from + CHARACTERS_AT_ONCE), size, 'base64')
    await setImmediate()
  }
  return file.subarray(0, size)
}

const isKnown = (type: unknown): type is Upload['type'] => typeof type === 'string' && Object.hasOwn(accepted, type)

async function checkSender(database: Database, caller: Caller, type: Upload['type'], profileId: unknown) {
  if (type === 'mediaTask' && !mayCall(caller, 'tasks', 'create')) throw new Forbidden('You make no tasks')
  if (type === 'profile_pic') {
    const [profile] = await database.rows<UserProfile>(sql`
      SELECT user_uid FROM user_profile WHERE id = ${Number(profileId) || 0} AND site_uuid = ${caller.site_uuid}`)
    const mayChange = profile && (caller.kind === 'manager' || profile.user_uid === caller.uid)
    if (!mayChange) throw new Forbidden('This is the profile of somebody else')
  }
}
