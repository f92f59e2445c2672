/*
 * Checks the demo content as a whole: the media folder against the names in use, and the uids
 * against each other. Both tests compare sorted lists, so order never matters but a missing, extra
 * or repeated entry does.
 */
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { namedFiles } from '../make-media/named-files'
import { demoWords } from '../words'
import { demoAssets, demoBooks, demoMembers } from './all'

const unique = (texts: string[]) => [...new Set(texts)].sort()

test('the media folder holds what the assets and words name, and nothing else', () => {
  const folder = join(import.meta.dirname, '../media')
  // Folders are filtered out, and the slice cuts the media folder and its separator off, leaving
  // paths relative to it.
  const files = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name).slice(folder.length + 1))
  expect(files.sort()).toEqual(unique(namedFiles.map(({ path }) => path)))
})

test('every uid belongs to one record, and every word and asset that an asset names has one', () => {
  const uids = [
    ...[...demoAssets, ...demoBooks, ...demoMembers].map((asset) => asset.asset_uid),
    ...demoWords.map((word) => word.uid),
  ]
  // A repeated uid makes the left list longer than the set on the right, so the test fails.
  expect([...uids].sort()).toEqual(unique(uids))
  // Only uids with the demo pattern 0000-4000-8000 in the middle are looked up. An asset_subtype
  // has other digits there and is passed over.
  const named = JSON.stringify(demoAssets).match(/[0-9a-f]{8}-0000-4000-8000-[0-9a-f]{12}/g) ?? []
  expect(uids).toEqual(expect.arrayContaining(unique(named)))
})
