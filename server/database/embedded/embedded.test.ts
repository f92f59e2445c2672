import { cp, rm, symlink } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { newDataFolder } from '../../../tests/data-folder'
import { openDatabase } from '../connection'
import { claimFolder } from './claim-folder'

test('a second server keeps off the folder of the first, by whatever path, and may have a copy of it', async () => {
  const dataFolder = await newDataFolder()
  const [link, copy] = [`${dataFolder}-link`, `${dataFolder}-copy`]
  const first = await openDatabase({ databaseUrl: '', dataFolder })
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
