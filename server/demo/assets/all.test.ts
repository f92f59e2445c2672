import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { namedFiles } from '../make-media/named-files'
import { demoAssets } from './all'

const media = join(import.meta.dirname, '../media')

test.each(['image', 'audio', 'video'])('the %s folder holds what the assets name, and nothing else', (kind) => {
  const named = namedFiles(demoAssets).filter((file) => file.kind === kind)
  expect(readdirSync(join(media, kind)).sort()).toEqual([...new Set(named.map(({ file }) => file))].sort())
})

test('every asset has a uid of its own', () => {
  expect(new Set(demoAssets.map((asset) => asset.asset_uid)).size).toBe(demoAssets.length)
})
