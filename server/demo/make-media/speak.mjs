// Makes the recordings that an asset or a word names and the media folder lacks:
//   node server/demo/make-media/speak.mjs
// To have one said anew, delete its file first. Needs Debian's packages flite and ffmpeg.
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { runnerImport } from 'vite'
import { speak } from './voice.mjs'

const here = import.meta.dirname
const load = async (path) => (await runnerImport(join(here, path))).module
const { demoAssets } = await load('../assets/all.ts')
const { namedFiles } = await load('named-files.ts')
const { speech } = await load('speech.ts')

for (const { kind, file, text } of namedFiles(demoAssets)) {
  const path = join(here, '../media/audio', file)
  if (kind !== 'audio' || existsSync(path)) continue
  const { voice = 'slt', text: said = text } = speech[file] ?? {}
  if (!said.trim()) throw new Error(`Nothing says what ${file} says: add it to speech.ts`)
  speak(said, voice, path)
  console.log(`${file}: ${said}`)
}
