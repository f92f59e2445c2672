/*
 * Reads a text aloud sentence by sentence and works out when each word is said. Every sentence
 * becomes its own wav with a pause after it, and the lengths of the earlier ones are added to its
 * word times. The joined sound goes to the target file, and the times go into word-times.json
 * under that file's name.
 */
import { execFileSync } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import type { TimedWord } from '@records/content/timed-word'
import { keepEvenlyLoud } from '../../word-media/voice'

const TIMES = join(import.meta.dirname, '../assets/word-times.json')
/** Seconds of silence after a sentence, beyond the voice's own. */
const BREATH = 0.25

const run = (program: string, ...given: string[]) => execFileSync(program, given, { encoding: 'utf8' }).trim()
const plain = ({ word = '' }: TimedWord) => word.replace(/<[^>]*>/g, '')

/**
 * `ends` holds the place after each closing word, so "Go home. Sit down" gives 2 and 4, and slices
 * 0 to 2 and 2 to 4. The last word closes a sentence even without a mark.
 */
function sentencesOf(words: TimedWord[]): TimedWord[][] {
  const ends = words.flatMap((word, place) => (/[.!?]"?$/.test(plain(word)) || !words[place + 1] ? place + 1 : []))
  return ends.map((end, place) => words.slice(ends[place - 1] ?? 0, end))
}

/** Says a sentence into a file. flite tells when each sound ends; a word is as many of them as it has by itself. */
function say(sentence: TimedWord[], file: string): { begin: number; end: number }[] {
  const voice = ['-voice', sentence[0]?.member ? 'rms' : 'slt', '--setf', 'duration_stretch=1.2']
  const text = sentence.map(plain).join(' ')
  const ends = run('flite', ...voice, '-psdur', '-t', text, '-o', file)
    .split(' ')
    .map((sound) => sound.split(':'))
  // flite gives only ends, so a sound begins where the one before it ended: in "pau:0.2 hh:0.3",
  // hh lasts from 0.2 to 0.3. Pauses are dropped only after they have served as such a start.
  const sounds = ends.flatMap(([name, end], place) =>
    name === 'pau' ? [] : { begin: Number(ends[place - 1]?.[1]), end: Number(end) },
  )
  // Each word takes its sounds off the front of the list, so the words must be handled in order.
  const times = sentence.map((word) => {
    const alone = run('flite', ...voice, '-ps', '-t', plain(word), '-o', 'none').split(' ')
    const count = alone.filter((name) => name !== 'pau').length
    const own = sounds.splice(0, count)
    return { begin: own[0]?.begin ?? NaN, end: own[count - 1]?.end ?? NaN }
  })
  // Sounds left over, or a word left without an end, mean that the counts did not match, and every
  // later time would be wrong.
  if (sounds.length || times.some(({ end }) => !end)) throw new Error(`The words cannot be told apart in: ${text}`)
  return times
}

/** Reads a text into a sound file, and notes when each of its words is said, as "begin+duration". */
export function narrate(words: TimedWord[], file: string) {
  const folder = mkdtempSync(join(tmpdir(), 'narration-'))
  const parts: string[] = []
  const times: string[] = []
  let elapsed = 0
  for (const [place, sentence] of sentencesOf(words).entries()) {
    const [spoken, part] = [join(folder, 'spoken.wav'), join(folder, `${place}.wav`)]
    for (const { begin, end } of say(sentence, spoken)) {
      times.push(`${(elapsed + begin).toFixed(2)}+${(end - begin).toFixed(2)}`)
    }
    run('sox', spoken, '-r', '22050', part, 'norm', '-3', 'pad', '0', `${BREATH}`)
    // Measured after the padding, so the pause counts towards the next sentence's start.
    elapsed += Number(run('soxi', '-D', part))
    parts.push(part)
  }
  run('sox', ...parts, join(folder, 'whole.wav'))
  keepEvenlyLoud(join(folder, 'whole.wav'), file)
  rmSync(folder, { recursive: true })

  // The other files' times are kept, and only this file's entry is replaced.
  const known = JSON.parse(readFileSync(TIMES, 'utf8')) as Record<string, string>
  writeFileSync(TIMES, `${JSON.stringify({ ...known, [basename(file)]: times.join(' ') }, null, 2)}\n`)
}
