import { execFileSync, spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/** `slt` is a woman's voice, `rms` a man's. */
export type Voice = 'slt' | 'rms'

/** Cuts the silence at both ends, but leaves room for a soft first or last consonant. */
const trim = [
  'silenceremove=start_periods=1:start_threshold=-50dB:start_silence=0.12,areverse',
  'silenceremove=start_periods=1:start_threshold=-50dB:start_silence=0.2,areverse',
].join()

/** flite knows only the typewriter's apostrophe. */
const plain = (text: string) => text.replace(/[\u2018\u2019]/g, "'")

/** How many decibels bring a recording to the loudness that all share. */
function gain(file: string) {
  const { stderr } = spawnSync('ffmpeg', ['-i', file, '-af', 'ebur128', '-f', 'null', '-'], { encoding: 'utf8' })
  const loudness = Number(stderr.match(/I: +(-[\d.]+) LUFS\s+Threshold/)?.[1])
  return -17 - loudness
}

export function keepEvenlyLoud(recording: string, file: string) {
  const even = `volume=${gain(recording)}dB,alimiter=limit=0.9:level=false`
  execFileSync('ffmpeg', ['-v', 'error', '-i', recording, '-af', even, '-b:a', '40k', '-y', file])
}

/** Raises a voice of flite's 16 kHz to a child's, at the same pace. */
const raise = 'asetrate=16000*1.28,atempo=0.78'

/** Says a text into a sound file. */
export function speak(text: string, voice: Voice, file: string, { asChild = false } = {}) {
  const folder = mkdtempSync(join(tmpdir(), 'speech-'))
  const spoken = join(folder, 'spoken.wav')
  const trimmed = join(folder, 'trimmed.wav')
  // A little slower than the voice would speak by itself: the listeners are learning.
  execFileSync('flite', ['-voice', voice, '--setf', 'duration_stretch=1.1', '-t', plain(text), '-o', spoken])
  execFileSync('ffmpeg', [
    '-v',
    'error',
    '-i',
    spoken,
    '-af',
    asChild ? `${trim},${raise}` : trim,
    '-ar',
    '22050',
    trimmed,
  ])
  keepEvenlyLoud(trimmed, file)
  rmSync(folder, { recursive: true })
}
