/*
 * Takes an uploaded package as bytes, stores it as a zip under the data folder, installs it for
 * the caller's school and copies its media. An empty trace file named after the upload's id is
 * written last and marks it as done. An attempt that fails leaves no trace, so the same id can be
 * sent again.
 */
import { existsSync } from 'node:fs'
import { mkdir, rm, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { BadRequest, Forbidden } from '@feathersjs/errors'
import { PACKAGE_MEGABYTES } from '@records/work/largest-files'
import type { Caller } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { oneAtATime } from '../database/one-at-a-time'
import { sql } from '../database/sql'
import { arrivals } from '../files/arrivals'
import { copyMissingMedia } from './copy-media'
import { installForSchool } from './install'
import { readPackage } from './read-package'

/** Packages that the keeper of this server sends, for the keeper's school. */
export const uploadedPackages = (site: SiteServer) => {
  const { database, settings } = site
  /** Goes with what is left of other files. */
  const traceOf = (id: string) => join(arrivals(settings), `${id}.installed`)
  const isInstalled = async (id: string) => existsSync(traceOf(id))

  return {
    checkKeeper({ role }: Caller): void {
      const keeper = settings.hosted ? 'Admin' : 'Incharge'
      if (role !== keeper) throw new Forbidden(`Only the ${keeper} installs products on this server.`)
    },

    isInstalled,

    /** Once, also where a page asks again because its line broke meanwhile. */
    install: ({ site_uuid }: Caller, id: string, read: () => Promise<Buffer>): Promise<void> =>
      oneAtATime(database, 'package', async () => {
        // Asked inside `oneAtATime`, so that a repeated request that had to wait finds the trace
        // of the first. It then returns without calling `read`.
        if (await isInstalled(id)) return
        await install(site, site_uuid, id, await read())
        await mkdir(arrivals(settings), { recursive: true })
        await writeFile(traceOf(id), '')
      }),
  }
}

async function install(site: SiteServer, site_uuid: string, id: string, zip: Buffer): Promise<void> {
  // A zip of exactly the limit passes. The check comes before anything is written to disk.
  if (zip.length > PACKAGE_MEGABYTES * 2 ** 20)
    throw new BadRequest(`A package may have up to ${PACKAGE_MEGABYTES} MB.`)

  const file = join(site.settings.dataFolder, 'uploaded-packages', id, 'package.zip')
  await mkdir(dirname(file), { recursive: true })
  try {
    await writeFile(file, zip)
    // The path given here becomes the package's `origin`, by which the query below finds its media
    // rows. Installing comes before copying, since the copy deals with media that are already
    // recorded as missing.
    await installForSchool(site, site_uuid, await readPackage(file))
    await copyMissingMedia(site)
  } finally {
    // Runs after a failure too. The zip stays as long as a media row from it is still to be
    // copied; otherwise its whole folder goes, and an error from above is still passed on.
    const [needed] = await site.database.rows(sql`SELECT FROM media WHERE origin = ${file} AND NOT status LIMIT 1`)
    if (!needed) await rm(dirname(file), { recursive: true })
  }
}
