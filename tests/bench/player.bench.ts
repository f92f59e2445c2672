import { readdirSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { gzipSync } from 'node:zlib'
import { flyingAnimals } from '../../server/demo/assets/choice/multiple-choice-flying-animals'
import { test } from '../e2e/play'
import { found } from './results'

test('From a press in the player to its answer on screen, on a processor slowed four times', async ({ page, play }) => {
  await play([flyingAnimals])
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const slowest = page.evaluate(
    (presses) =>
      new Promise<number>((resolve) => {
        const durations = new Map<number, number>()
        new PerformanceObserver((list) => {
          for (const entry of list.getEntriesByName('click')) durations.set(entry.startTime, entry.duration)
          if (durations.size === presses) resolve(Math.max(...durations.values()))
        }).observe({ type: 'event', durationThreshold: 0 } as PerformanceObserverInit)
      }),
    4,
  )
  for (const name of ['the elephant', 'the rabbit', 'the turtle']) await page.getByRole('radio', { name }).click()
  await page.getByRole('button', { name: 'Submit' }).click()
  found(`${await slowest} ms (aim: 200)`)
})

test("The largest exercise's own code", () => {
  const exercises = readdirSync('src/exercises', { recursive: true }).map((file) => basename(String(file), '.vue'))
  const [largest] = readdirSync('dist/client/assets')
    .filter((file) => file.endsWith('.js') && exercises.some((name) => file.startsWith(`${name}-`)))
    .map((file) => ({ file, size: gzipSync(readFileSync(`dist/client/assets/${file}`)).length / 1024 }))
    .sort((one, other) => other.size - one.size)
  found(`${largest?.size.toFixed(1)} KiB gzip, ${largest?.file} (aim: 20)`)
})
