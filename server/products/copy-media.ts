import { createReadStream, existsSync } from 'node:fs'
import { mkdir, rename, rm, stat, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { BadRequest, Unavailable } from '@feathersjs/errors'
import type { Store } from '../access/site-server'
import type { Database } from '../database/connection'
import { oneAtATime } from '../database/one-at-a-time'
import { sql } from '../database/sql'
import { findInstalledFile } from '../files/installed-file'
import { filePlaces } from '../files/places'
import { hostedMedia } from './from-hosted-server'
import { openPackage } from './package-files'
import { packagesIn } from './product-folder'
import { checksumOf, fault, HOSTED_SERVER, type MediaFile, type MediaSource } from './product-package'
import { withFiles } from './read-package'

const AT_ONCE = 4

type Missing = MediaFile & { id: number; origin: string }

const running = new WeakMap<Database, Promise<void>>()

/**
 * Brings every file that is listed and not here. A copy that broke off goes on where it stopped. Whoever asks while one
 * runs shares its fate, and then gets what was listed meanwhile.
 */
export function copyMissingMedia(store: Store): Promise<void> {
  const { database } = store
  const copy: Promise<void> = Promise.resolve(running.get(database))
    // Other processes fill the same folders: the next one finds what is still missing.
    .then(() => oneAtATime(database, 'copy media', () => copyAll(store)))
    .finally(() => running.get(database) === copy && running.delete(database))
  running.set(database, copy)
  return copy
}

async function copyAll(store: Store): Promise<void> {
  const missing = await store.database.rows<Missing>(
    sql`SELECT id, kind || '/' || file AS path, sha256, origin FROM media WHERE NOT status ORDER BY id`,
  )
  const here = new Set<Missing>()
  for (const file of missing) if (await isHere(store, file)) here.add(file)
  await markPresent(store, [...here])

  const needed = await forgetImpossible(
    store,
    missing.filter((file) => !here.has(file)),
  )
  await findInProductFolder(store, needed)
  for (const origin of new Set(needed.map((file) => file.origin))) {
    const files = needed.filter((file) => file.origin === origin)
    const source = origin === HOSTED_SERVER ? await hostedMedia(store, files) : await packageMedia(origin)
    const takeTurns = async () => {
      for (let file; (file = files.shift());) await copyFile(store, source, file)
    }
    const ends = await Promise.allSettled(Array.from({ length: AT_ONCE }, takeTurns))
    source.close?.()
    for (const end of ends) if (end.status === 'rejected') throw end.reason
  }
  if (needed.length) await rm(arrivals(store), { recursive: true, force: true })
}

/**
 * Nobody gets in while a file is missing: what can never be stored is no longer listed. Answers the others. Packages
 * with such files were taken once.
 */
async function forgetImpossible(store: Store, files: Missing[]): Promise<Missing[]> {
  const impossible = new Set<Missing>()
  const refusedFor = (file: Missing) => (error: NodeJS.ErrnoException) => {
    if (error.code === 'ENOENT') return
    if (!['ENAMETOOLONG', 'ENOTDIR', 'EEXIST'].includes(String(error.code))) throw error
    impossible.add(file)
  }
  // The folders first: one of them may have the name of a file.
  for (const file of files) await mkdir(dirname(placeOf(store, file)), { recursive: true }).catch(refusedFor(file))
  for (const file of files) {
    const found = await stat(placeOf(store, file)).catch(refusedFor(file))
    if (found?.isDirectory()) impossible.add(file)
  }
  for (const { path } of impossible) console.warn(`media/${path} cannot be stored, and is waited for no longer.`)
  await store.database.rows(sql`DELETE FROM media WHERE id = ANY(${[...impossible].map(({ id }) => id)})`)
  return files.filter((file) => !impossible.has(file))
}

/** What a server out of reach or a lost package should bring may lie in a local one: only the checksum counts. */
async function findInProductFolder({ settings }: Store, files: Missing[]): Promise<void> {
  const away = files.filter(({ origin }) => origin === HOSTED_SERVER || !existsSync(origin))
  for (const place of away.length ? await packagesIn(settings.productFolder) : []) {
    try {
      await withFiles(place, async ({ sizes, read }) => {
        for (const file of away) {
          const path = `media/${file.path}`
          if (sizes.has(path) && (await checksumOf(read(path))) === file.sha256) file.origin = place
        }
      })
    } catch (error) {
      if (!(error instanceof BadRequest)) throw error
      console.warn(`No media are taken from ${place}: ${error.message}`)
    }
  }
}

async function packageMedia(place: string): Promise<MediaSource> {
  const { sizes, read, close } = await openPackage(place)
  return {
    async open({ path, sha256 }) {
      if (!sizes.has(`media/${path}`)) throw fault(`media/${path}`, 'is missing')
      return { bytes: read(`media/${path}`), sha256 }
    },
    close,
  }
}

async function isHere({ settings }: Store, { path, sha256 }: MediaFile): Promise<boolean> {
  const found = await findInstalledFile(filePlaces(settings).media, ...path.split('/'))
  return found !== undefined && (await checksumOf(createReadStream(join(found.folder, found.path)))) === sha256
}

/** Hidden, so never served: a file gets its name only when it is whole. */
const arrivals = ({ settings }: Store) => join(settings.dataFolder, 'media', '.arriving')

const placeOf = ({ settings }: Store, { path }: MediaFile) => join(settings.dataFolder, 'media', path)

async function copyFile(store: Store, source: MediaSource, file: Missing): Promise<void> {
  const arriving = join(arrivals(store), crypto.randomUUID())
  const target = placeOf(store, file)
  for (const path of [arriving, target]) await mkdir(dirname(path), { recursive: true })
  const { bytes, sha256 } = await source.open(file)
  try {
    await writeFile(arriving, bytes, { flush: true })
    if ((await checksumOf(createReadStream(arriving))) !== sha256) throw fault(`media/${file.path}`, 'came damaged')
    await rename(arriving, target)
  } catch (error) {
    throw (error as NodeJS.ErrnoException).code === 'ENOSPC' ? new Unavailable("The server's disk is full.") : error
  } finally {
    await rm(arriving, { force: true })
  }
  await markPresent(store, [file])
}

/** Not where another install has meanwhile listed a newer file under the same name. */
async function markPresent({ database }: Store, files: Missing[]): Promise<void> {
  await database.rows(sql`
    UPDATE media SET status = true, "updatedAt" = now()
    FROM unnest(${files.map(({ id }) => id)}::integer[], ${files.map(({ sha256 }) => sha256)}::text[]) AS copied (id, sha256)
    WHERE (media.id, media.sha256) = (copied.id, copied.sha256)`)
}
