// Makes the films of films.ts that the media folder lacks: a drawing and a sentence for each shot.
//   node server/demo/make-media/film.mjs
// Needs Debian's packages chromium, flite and ffmpeg.
import { execFileSync } from 'node:child_process'
import { existsSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { runnerImport } from 'vite'
import { speak } from './voice.mjs'

const here = import.meta.dirname
const load = async (path) => (await runnerImport(join(here, path))).module
const { drawScene } = await load('drawing.ts')
const { films } = await load('films.ts')

/**
 * Splitting on spaces turns each string into single ffmpeg arguments, so no option here may itself
 * hold a space. The yuv420p format plays where others do not, and faststart moves the index to the
 * front, so that a film can start before it has wholly arrived.
 */
const everyPhonePlays = [
  '-map [v] -map [a] -c:v libx264 -profile:v baseline -pix_fmt yuv420p -tune stillimage -crf 27',
  '-c:a aac -b:a 32k -movflags +faststart',
].flatMap((options) => options.split(' '))

const lengthOf = (file) =>
  Number(execFileSync('ffprobe', ['-v', 'error', '-show_entries', 'format=duration', '-of', 'csv=p=0', file]))

const browser = await chromium.launch({ executablePath: '/usr/bin/chromium' })
const page = await browser.newPage({ viewport: { width: 640, height: 360 } })

for (const [name, shots] of Object.entries(films)) {
  const film = join(here, '../media/video', `${name}.mp4`)
  if (existsSync(film)) continue
  const folder = mkdtempSync(join(tmpdir(), 'film-'))
  const inputs = []
  for (const [index, shot] of shots.entries()) {
    const picture = join(folder, `${index}.png`)
    const sentence = join(folder, `${index}.wav`)
    await page.setContent(`<body style="margin:0">${drawScene(shot)}`)
    await page.screenshot({ path: picture })
    speak(shot.said, 'slt', sentence)
    // The picture outlasts its sentence by 0.8 seconds, which leaves a pause before the next shot:
    // 2.2 seconds of speech make a shot of 3.
    const seconds = lengthOf(sentence) + 0.8
    inputs.push('-loop', '1', '-framerate', '5', '-t', seconds, '-i', picture, '-i', sentence)
  }
  // Each shot pushed two inputs, picture before sound, so shot 0 is [0:v][1:a] and shot 1 is
  // [2:v][3:a]. Another input per shot would shift these numbers.
  const order = shots.map((_, index) => `[${index * 2}:v][${index * 2 + 1}:a]`).join('')
  // The -2 picks a height that keeps the shape and is even, as yuv420p needs: 640 by 360 becomes
  // 480 by 270.
  const joined = `${order}concat=n=${shots.length}:v=1:a=1[v][a];[v]scale=480:-2[v]`
  execFileSync('ffmpeg', ['-v', 'error', ...inputs, '-filter_complex', joined, ...everyPhonePlays, film])
  rmSync(folder, { recursive: true })
  console.log(film)
}
await browser.close()
