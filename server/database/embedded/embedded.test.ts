import { cp, readFile, rm, symlink } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { newDataFolder } from '../../../tests/data-folder'
import { openDatabase } from '../connection'
import { raw } from '../sql'
import { claimFolder } from './claim-folder'
import { tidyUp } from './tidy-up'

test('a second server keeps off the folder of the first, by whatever path, and may have a copy of it', async () => {
  const dataFolder = await newDataFolder()
  const [link, copy] = [`${dataFolder}-link`, `${dataFolder}-copy`]
  const first = await openDatabase({ databaseUrl: '', dataFolder })
  // A school's folder belongs to one major version of PostgreSQL. An update of the library that brings another would lock
  // them all out, and no other test would notice: each begins with a new folder. What docs/server.md installs to leave this
  // database reads no other version either.
  expect(await readFile(join(dataFolder, 'database', 'PG_VERSION'), 'utf8')).toBe('19\n')
  // It would be off if an update of the library spelt otherwise what database-thread.js takes out.
  expect(await first.rows(raw('SHOW fsync'))).toEqual([{ fsync: 'on' }])
  await symlink(dataFolder, link)
  await cp(dataFolder, copy, { recursive: true })

  for (const path of [dataFolder, link]) {
    await expect(openDatabase({ databaseUrl: '', dataFolder: path })).rejects.toThrow('Another site server')
  }
  claimFolder(join(copy, 'database'))()
  await first.close()
  claimFolder(join(link, 'database'))()
  for (const path of [dataFolder, link, copy]) await rm(path, { recursive: true })
})

test('tidying up tells the database how large its tables are', async () => {
  const dataFolder = await newDataFolder()
  const database = await openDatabase({ databaseUrl: '', dataFolder })
  await database.rows(raw('CREATE TABLE users AS SELECT generate_series(1, 30) AS id'))
  await tidyUp(database.report)
  expect(
    await database.rows(
      raw(`SELECT reltuples, n_distinct FROM pg_class, pg_stats
    WHERE relname = 'users' AND tablename = relname`),
    ),
  ).toEqual([{ reltuples: 30, n_distinct: -1 }])
  await database.close()
  await rm(dataFolder, { recursive: true })
})
