import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { newDataFolder } from '../../tests/data-folder'
import { openEmbeddedDatabase } from './connection'

test('a second server keeps off the folder of the first', async () => {
  const dataFolder = await newDataFolder()
  const folder = join(dataFolder, 'database')
  const first = await openEmbeddedDatabase(folder)
  await expect(openEmbeddedDatabase(folder)).rejects.toThrow('Another site server')
  await first.close()
  await rm(dataFolder, { recursive: true })
})
