import { mkdir, rm, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { BadRequest, Forbidden } from '@feathersjs/errors'
import { PACKAGE_MEGABYTES } from '@records/work/upload'
import type { Caller } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { copyMissingMedia } from './copy-media'
import { installForSchool } from './install'
import { readPackage } from './read-package'

/** Installs a .zip that the keeper of this server has sent, for the keeper's school. */
export async function installUploadedPackage(
  site: SiteServer,
  { role, site_uuid }: Caller,
  read: () => Promise<Buffer>,
) {
  const keeper = site.settings.hosted ? 'Admin' : 'Incharge'
  if (role !== keeper) throw new Forbidden(`Only the ${keeper} installs products on this server.`)
  const zip = await read()
  if (zip.length > PACKAGE_MEGABYTES * 2 ** 20)
    throw new BadRequest(`A package may have up to ${PACKAGE_MEGABYTES} MB.`)

  const id = crypto.randomUUID()
  const file = join(site.settings.dataFolder, 'uploaded-packages', id, 'package.zip')
  await mkdir(dirname(file), { recursive: true })
  try {
    await writeFile(file, zip)
    await installForSchool(site, site_uuid, await readPackage(file))
    await copyMissingMedia(site)
    return { id }
  } finally {
    const [needed] = await site.database.rows(sql`SELECT FROM media WHERE origin = ${file} AND NOT status LIMIT 1`)
    if (!needed) await rm(dirname(file), { recursive: true })
  }
}
