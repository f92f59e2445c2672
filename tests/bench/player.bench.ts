import { readdirSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { gzipSync } from 'node:zlib'
import { flyingAnimals } from '../../server/demo/assets/choice/multiple-choice-flying-animals'
import { whatIsIt } from '../../server/demo/assets/board-game/one-die-what-is-it'
import { whoEatsWhat } from '../../server/demo/assets/drawings/lines-who-eats-what'
import { littleHouse } from '../../server/demo/assets/drawings/paint-the-little-house'
import { fiveLetters } from '../../server/demo/assets/word-games/bingo-five-letters'
import { farmAndClothes } from '../../server/demo/assets/word-games/word-spell-farm-and-clothes'
import { handsOf } from '../e2e/exercises/hands'
import { test } from '../e2e/play'
import { found } from './results'

/** What is pressed in an exercise, by the names of its controls. */
const cases = [
  { asset: flyingAnimals, presses: ['the elephant', 'the rabbit', 'the turtle', 'Submit (1 of 3)'] },
  { asset: farmAndClothes, presses: ['O', 'Slot 2', 'A', 'Slot 3'] },
  { asset: fiveLetters, presses: ['C', 'Slot 1', 'A', 'Slot 2'] },
  { asset: whatIsIt, presses: ['Roll', 'Restart'] },
  { asset: littleHouse, presses: ['Colour 1', 'sun', 'Colour 2', 'tree'] },
  { asset: whoEatsWhat, presses: ['dog', 'bone', 'cat', 'fish'] },
]

for (const { asset, presses } of cases) {
  test(`${asset.asset_name}: from a press to its answer on screen, on a processor slowed four times`, async ({
    page,
    play,
  }) => {
    await play([asset])
    const devtools = await page.context().newCDPSession(page)
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    const watched = await page.evaluateHandle(() => {
      // The browser tells nothing of a press that takes less than this.
      const durations = [16]
      new PerformanceObserver((list) => {
        durations.push(...list.getEntriesByName('click').map(({ duration }) => duration))
      }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit)
      return durations
    })
    await handsOf(page, false).press(...presses)
    await page.waitForTimeout(1_000)
    found(`${Math.max(...(await watched.jsonValue()))} ms (aim: 200)`)
  })
}

test("The largest exercise's own code", () => {
  const exercises = readdirSync('src/exercises', { recursive: true }).map((file) => basename(String(file), '.vue'))
  const [largest] = readdirSync('dist/client/assets')
    .filter((file) => file.endsWith('.js') && exercises.some((name) => file.startsWith(`${name}-`)))
    .map((file) => ({ file, size: gzipSync(readFileSync(`dist/client/assets/${file}`)).length / 1024 }))
    .sort((one, other) => other.size - one.size)
  found(`${largest?.size.toFixed(1)} KiB gzip, ${largest?.file} (aim: 20)`)
})
