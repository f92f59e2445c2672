/*
 * Running this module makes each missing media file, one after the other, and leaves those that
 * exist untouched. First come the files that assets and words name, each passed to the maker of
 * its kind, then the recordings that pupils handed in.
 */
import { existsSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { drawIcon, drawScene } from '../../word-media/drawing'
import { speak } from '../../word-media/voice'
import { handedInBy, pupils } from '../history/handed-in'
import { shoot } from './film'
import { films } from './films'
import { type FileToMake, namedFiles } from './named-files'
import { narrate } from './narration'
import { scenes } from './scenes'
import { speech } from './speech'

const make = {
  audio({ file, text, words }: FileToMake, target: string) {
    if (words) return narrate(words, target)
    // A text in speech.ts goes before the one beside the name, and the voice is chosen from
    // whichever is said: "put off" has a space and gets `slt`, "coat" gets `rms`.
    const { text: said = text, voice = said.includes(' ') ? 'slt' : 'rms' } = speech[file] ?? {}
    if (!said.trim()) throw new Error(`Nothing says what ${file} says: add it to speech.ts`)
    speak(said, voice, target)
  },
  image({ file }: FileToMake, target: string) {
    const name = basename(file, '.svg')
    const scene = scenes[name]
    writeFileSync(target, scene ? drawScene(scene) : drawIcon(name))
  },
  async video({ file }: FileToMake, target: string) {
    const shots = films[basename(file, '.mp4')]
    if (!shots) throw new Error(`There is no film for ${file}: add it to films.ts`)
    await shoot(shots, target)
  },
}

for (const named of namedFiles) {
  const target = join(import.meta.dirname, '../media', named.path)
  if (existsSync(target)) continue
  await make[named.kind](named, target)
  console.log(named.path)
}

for (const pupil of pupils) {
  for (const { file, text } of handedInBy(pupil).recordings) {
    if (existsSync(file)) continue
    // These are said in the pupil's own voice, not one chosen by the text.
    speak(text, pupil.voice, file, { asChild: true })
    console.log(file)
  }
}
