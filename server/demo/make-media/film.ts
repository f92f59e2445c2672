/*
 * Turns a list of shots into one mp4: Chromium photographs each drawing, flite's voice says its
 * sentence into a wav, and ffmpeg joins the pairs in order. Pictures and sounds wait in a
 * temporary folder, which goes once the film is written. The caller checks beforehand whether the
 * film exists, since ffmpeg is not told to overwrite.
 */
import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { findChromium } from '../../../scripts/chromium.mjs'
import { drawScene, type Scene } from '../../word-media/drawing'
import { speak, type Voice } from '../../word-media/voice'

/** A drawing that stands while its sentence is said. */
export interface Shot extends Scene {
  said: string
  voice?: Voice
  /** How long it stands, where an asset names the film's times. */
  seconds?: number
}

const everyPhonePlays = [
  '-map [v] -map [a] -c:v libx264 -profile:v baseline -pix_fmt yuv420p -tune stillimage -crf 27',
  '-c:a aac -b:a 32k -movflags +faststart',
].flatMap((options) => options.split(' '))

const lengthOf = (file: string) =>
  Number(execFileSync('ffprobe', ['-v', 'error', '-show_entries', 'format=duration', '-of', 'csv=p=0', file]))

export async function shoot(shots: Shot[], film: string) {
  const folder = mkdtempSync(join(tmpdir(), 'film-'))
  const browser = await chromium.launch({ executablePath: findChromium() })
  const page = await browser.newPage({ viewport: { width: 640, height: 360 } })
  const inputs: string[] = []
  for (const [index, shot] of shots.entries()) {
    const picture = join(folder, `${index}.png`)
    const sentence = join(folder, `${index}.wav`)
    await page.setContent(`<body style="margin:0">${drawScene(shot)}`)
    await page.screenshot({ path: picture })
    speak(shot.said, shot.voice ?? 'slt', sentence)
    // Given seconds should not be shorter than the sentence, for ffmpeg's concat lets a shot last
    // as long as its longer stream, and later shots would then start late.
    const seconds = shot.seconds ?? lengthOf(sentence) + 0.8
    inputs.push('-loop', '1', '-framerate', '5', '-t', String(seconds), '-i', picture, '-i', sentence)
  }
  await browser.close()
  // Inputs come in pairs, so shot 2 is [4:v][5:a].
  const order = shots.map((_, index) => `[${index * 2}:v][${index * 2 + 1}:a]`).join('')
  const joined = `${order}concat=n=${shots.length}:v=1:a=1[v][a];[v]scale=480:-2[v]`
  execFileSync('ffmpeg', ['-v', 'error', ...inputs, '-filter_complex', joined, ...everyPhonePlays, film])
  rmSync(folder, { recursive: true })
}
