/*
 * Runs the shell lines of the backup guide against a real server in a temporary folder. Two rounds
 * each make a recording and back up; then the data folder is deleted, the restore lines run
 * against a second database, and a new server has to serve both recordings and let somebody sign
 * in.
 */
import { execFile } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { mkdir, mkdtemp, rename, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { expect, test } from 'vitest'
import { newDataFolder } from '../tests/data-folder'
import { serve, wav } from '../tests/server/test-server'
import { openDatabase } from './database/connection'
import { column, type Sql, sql } from './database/sql'
import { readSettings } from './settings'

const { databaseUrl } = readSettings()

/** What a technician copies out of the page, for the database that the tests have. */
const [, forPostgresql = '', forBuiltIn = ''] = readFileSync('docs/backup.md', 'utf8').split(/^## /m)
/**
 * Order counts: the first sh block of the section has to be the backup, the second the restore.
 */
const [backUp = '', restore = ''] = [
  ...(databaseUrl ? forPostgresql : forBuiltIn).matchAll(/^```sh\n(.*?)^```/gms),
].map(([, lines = '']) => lines)

async function onServer(statement: Sql) {
  const database = await openDatabase({ databaseUrl, dataFolder: '' })
  await database.rows(statement).finally(database.close)
}

async function newDatabase() {
  if (!databaseUrl) return { url: '', drop: async () => undefined }
  const name = column(`backup_${crypto.randomUUID()}`)
  await onServer(sql`CREATE DATABASE ${name}`)
  const url = new URL(databaseUrl)
  url.pathname = name.text.replaceAll('"', '')
  // FORCE ends connections that are still open, for which PostgreSQL would otherwise refuse to
  // drop the database.
  return { url: url.href, drop: () => onServer(sql`DROP DATABASE ${name} WITH (FORCE)`) }
}

test('the documented lines save a school night after night, and bring it back with its newest recording', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'backup-'))
  await rename(await newDataFolder(), join(folder, 'data'))
  const [lost, restored] = [await newDatabase(), await newDatabase()]

  async function run(lines: string, { url } = lost) {
    const settings = join(folder, 'settings')
    await writeFile(settings, `DATABASE_URL="${url}"\n`)
    // A script that ends with a status other than 0 rejects here, which the checks for failing
    // backups rely on.
    await promisify(execFile)('sh', ['-c', lines.replaceAll('/etc/lab/settings', settings)], { cwd: folder })
  }
  const start = ({ url } = lost) =>
    serve({
      ...readSettings({ DATA_FOLDER: join(folder, 'data'), DATABASE_URL: url, DEMO: 'yes' }),
      host: '127.0.0.1',
      ports: [0],
    })

  // Keeps renaming 200 files during the work, so that a backup meets files that vanish between
  // being listed and being copied.
  async function whileFilesComeAndGo(work: () => Promise<void>) {
    const arriving = join(folder, 'data/arriving')
    const names = Array.from({ length: 200 }, (_, index) => join(arriving, `${index}.`))
    await mkdir(arriving, { recursive: true })
    for (const name of names) await writeFile(name, '')
    let isDone = false
    // Set on failure too, or the loop would never end; awaiting the work below then passes the
    // error on.
    const working = work().finally(() => (isDone = true))
    // The last first: whoever copies them in their order has not come to it yet.
    while (!isDone)
      for (const [index, name] of [...names.entries()].reverse()) {
        // "7." becomes "7." and a UUID, and the next round replaces that UUID. The dot has to be
        // there from the start, as the cut is made at the last one.
        names[index] = `${name.slice(0, name.lastIndexOf('.'))}.${crypto.randomUUID()}`
        await rename(name, names[index])
      }
    await working
    await rm(arriving, { recursive: true })
  }

  async function recordAndBackUp(): Promise<string> {
    const server = await start()
    const learner = await server.signIn('learner1@green')
    const uri = `data:audio/wav;base64,${wav().toString('base64')}`
    const { id } = await learner.service('uploads').create({ type: 'recording', uri })
    // With PostgreSQL the backup runs beside a working server; with the built-in database, after
    // the server has closed.
    if (databaseUrl) await whileFilesComeAndGo(() => run(backUp))
    await server.close()
    if (!databaseUrl) await run(backUp)
    return id
  }
  // One after the other: the second recording does not exist yet when the first backup runs, so
  // the restore has to include the later one.
  const recordings = [await recordAndBackUp(), await recordAndBackUp()]

  if (databaseUrl) {
    const silent = { ...lost, url: 'postgres://127.0.0.1:1/lab' }
    await expect(run(backUp, silent), 'of a database that does not answer').rejects.toThrow()
  }
  await rm(join(folder, 'data'), { recursive: true })
  // The failing runs stand between the good backups and the restore: if they spoilt what was
  // saved, the checks below would show it.
  await expect(run(backUp), 'of a school that has lost its files').rejects.toThrow()
  await run(restore, restored)

  const server = await start(restored)
  for (const id of recordings) expect((await fetch(`${server.address}/media/userUploadedData/${id}`)).status).toBe(200)
  const { data } = await (await server.signIn('incharge@green')).service('users').find({ query: { $limit: 1 } })
  expect(data).toHaveLength(1)
  await server.close()

  for (const { drop } of [lost, restored]) await drop()
  await rm(folder, { recursive: true })
})
