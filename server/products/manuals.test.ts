/*
 * Lays one manual in the data folder of a hosted test server and a private file outside `manuals`,
 * then asks for both as a signed-in trainer.
 */
import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'

test('a manual is read by its name, and nothing beside the manuals is', async () => {
  const server = await startTestServer({ hosted: true })
  const { dataFolder } = server.settings
  await mkdir(join(dataFolder, 'manuals'))
  await writeFile(join(dataFolder, 'manuals/Level_1_Unit_2__Food.html'), '<h1>Food</h1>')
  await writeFile(join(dataFolder, 'private.html'), 'private')
  const trainer = await server.signIn('trainer1@green')
  const read = (name: string) => trainer.service('files-read').get(`./../../../public/manuals/${name}.html`)

  expect(await read('Level_1_Unit_2__Food')).toBe('<h1>Food</h1>')
  // `Level_1` only begins the name of the file, so a lookup must match whole names to answer null.
  expect(await read('Level_1')).toBeNull()
  await expect(read('../private')).rejects.toMatchObject({ code: 400 })
  await server.close()
})
