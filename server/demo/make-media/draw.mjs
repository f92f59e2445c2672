// Makes the pictures that an asset or a word names and the media folder lacks:
//   node server/demo/make-media/draw.mjs
// A picture is a scene of scenes.ts, else the icon of its name. To have one drawn anew, delete its file first.
import { existsSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { runnerImport } from 'vite'

const here = import.meta.dirname
const load = async (path) => (await runnerImport(join(here, path))).module
const { demoAssets } = await load('../assets/all.ts')
const { drawIcon, drawScene } = await load('drawing.ts')
const { namedFiles } = await load('named-files.ts')
const { scenes } = await load('scenes.ts')

for (const { kind, file } of namedFiles(demoAssets)) {
  const path = join(here, '../media/image', file)
  if (kind !== 'image' || existsSync(path)) continue
  const name = basename(file, '.svg')
  writeFileSync(path, scenes[name] ? drawScene(scenes[name]) : drawIcon(name))
  console.log(file)
}
