/*
 * Fills the folder `files` beside it with a spoken sound for each listed word and vocabulary
 * entry, and a picture for each vocabulary image. Importing it does the whole work, one file after
 * another, and a target that exists already is passed over.
 */
import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { categoriesOf, WORD_LISTS } from '@records/word-lists/mti-data'
import { vocabularyFiles } from '@records/word-lists/vocabulary-data'
import { drawIcon } from './drawing'
import { speak } from './voice'

function make(path: string, write: (target: string) => void) {
  const target = join(import.meta.dirname, 'files', path)
  if (existsSync(target)) return
  mkdirSync(dirname(target), { recursive: true })
  write(target)
  console.log(path)
}

const say = (path: string, text: string) => make(path, (target) => speak(text, 'rms', target))

for (const list of WORD_LISTS) {
  for (const word of categoriesOf(list).flatMap(({ words }) => words)) say(`audio/${list}/${word}.ogg`, word)
}
for (const [file, text] of vocabularyFiles.audio) say(`audio/Vocabulary/${file}`, text)
for (const [file, icon] of vocabularyFiles.image) {
  make(`image/Vocabulary/${file}`, (target) => {
    // ffmpeg reads the drawing from disk, so it lies beside the target until that is made, and
    // goes afterwards.
    const drawing = `${target}.svg`
    writeFileSync(drawing, drawIcon(icon))
    execFileSync('ffmpeg', ['-v', 'error', '-i', drawing, target])
    rmSync(drawing)
  })
}
