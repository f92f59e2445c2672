import { rm } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { newDataFolder } from '../../../tests/data-folder'
import { openDatabase } from '../connection'

test('a second server keeps off the folder of the first', async () => {
  const dataFolder = await newDataFolder()
  const first = await openDatabase({ databaseUrl: '', dataFolder })
  await expect(openDatabase({ databaseUrl: '', dataFolder })).rejects.toThrow('Another site server')
  await first.close()
  await rm(dataFolder, { recursive: true })
})
