import { existsSync, readFileSync } from 'node:fs'
import { cp, mkdir, mkdtemp, rename, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { PGlite } from '@electric-sql/pglite'

/**
 * A data folder for one test server, with an empty database. Making a database takes seconds and copying one does not:
 * the first that was made is kept beside the libraries.
 */
export async function newDataFolder(): Promise<string> {
  const { version } = JSON.parse(readFileSync('node_modules/@electric-sql/pglite/package.json', 'utf8'))
  const master = `node_modules/.cache/empty-database-${version}`
  if (!existsSync(master)) await makeDatabase(master)
  const folder = await mkdtemp(join(tmpdir(), 'site-server-'))
  await cp(master, join(folder, 'database'), { recursive: true })
  return folder
}

async function makeDatabase(master: string): Promise<void> {
  const folder = `${master}-${crypto.randomUUID()}`
  await mkdir(folder, { recursive: true })
  await (await PGlite.create(folder)).close()
  // Another test may have been quicker.
  await rename(folder, master).catch(() => rm(folder, { recursive: true }))
}
