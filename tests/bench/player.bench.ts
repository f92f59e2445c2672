/*
 * Measures presses and page turns in a browser whose processor is slowed, and hands each reading
 * to `found`, which keeps it with the test. For the exercises, code inside the page times the
 * presses, and the test collects them after each exercise. The family tests share `slowest` with
 * the summary, which therefore has to come after them in the same worker. A book's turn is
 * measured twice at once: by the frames the browser draws and by those the page's script gets. The
 * last test opens no page, but needs a finished build in `dist/client`.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { basename } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Page } from '@playwright/test'
import { lostKite } from '../../server/demo/assets/books/the-lost-kite'
import { handsOf } from '../e2e/exercises/hands'
import { assets, families, follow } from '../e2e/exercises/walk'
import { expect, test } from '../e2e/play'
import { found } from './results'
import { slowFourTimes } from './slow'
import { percentile } from './timing'

const PHONE = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true }
const DESKTOP = { viewport: { width: 1440, height: 900 } }

interface Press {
  duration: number
  what: string
}

/**
 * Needs at least one press: without a start value, `reduce` throws on an empty list. Of equal
 * durations the first one stays.
 */
const slowestOf = (presses: Press[]) => presses.reduce((one, other) => (other.duration > one.duration ? other : one))
const told = ({ duration, what }: Press) => `${duration} ms, ${what} (aim: 200)`

/** Answers a function that hands over the presses since it was last called, each timed until it is painted. */
async function watchPresses(page: Page) {
  const watched = await page.evaluateHandle(() => {
    const presses: Press[] = []
    // By the time of the report, what was pressed may have left the page.
    const names = new Map<number, string>()
    for (const type of ['pointerdown', 'pointerup', 'click']) {
      const note = (event: Event) => {
        // The path begins at the innermost element, even within an open shadow root. From there
        // the search goes outwards, so a press on an icon is told by the name of its button.
        const pressed = event.composedPath()[0] as Element
        const control = pressed.closest('button, [role]') ?? pressed
        names.set(event.timeStamp, (control.getAttribute('aria-label') ?? control.textContent).trim().slice(0, 30))
      }
      addEventListener(type, note, true)
    }
    // An entry's `startTime` is the `timeStamp` of its event, which joins the duration to the name
    // noted above. Entries of other types, such as `pointerover`, find no name and are dropped.
    new PerformanceObserver((list) => {
      for (const { startTime, duration } of list.getEntries()) {
        if (names.has(startTime)) presses.push({ duration, what: `"${names.get(startTime)}"` })
      }
    }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit)
    // The handle refers to this very array, so the observer goes on filling it after the return.
    // `splice(0)` later empties it in place, and no press is handed over twice.
    return presses
  })
  // The browser tells nothing of a press that takes less than 16 ms.
  return async () => [{ duration: 16, what: 'any press' }, ...(await watched.evaluate((presses) => presses.splice(0)))]
}

test.describe(() => {
  test.use(PHONE)
  /** One for each exercise that has been played. */
  const slowest: Press[] = []

  for (const { family, exercises } of families) {
    test(`${family}: the slowest press until it is painted, on a processor slowed four times`, async ({
      page,
      play,
    }) => {
      test.setTimeout(180_000)
      // The search for the next control runs in the page, and would hold up the painting.
      const hands = handsOf(page, true, () =>
        page.evaluate(() => new Promise((painted) => requestAnimationFrame(() => setTimeout(painted)))),
      )
      await page.addLocatorHandler(page.getByText('Do you want to skip'), () => hands.press('Yes'), {
        noWaitAfter: true,
      })
      await play(exercises)
      // Slowed and watched only from here on, so that opening the exercises does not count.
      await slowFourTimes(page)
      const takePresses = await watchPresses(page)
      for (const [place, { asset_name, content, recipe }] of exercises.entries()) {
        // The dot or space after the number keeps "Page 1" from being found in "Page 10".
        await expect(page.getByText(new RegExp(`Page ${place + 1}[. ]`))).toBeVisible()
        await follow(recipe, hands)
        // This press counts for the exercise that it leaves, as the presses are taken afterwards.
        if (place < exercises.length - 1) await hands.press('Next')
        // A press is reported only once it is painted; without the pause, a late report would be
        // put down to the next exercise.
        await page.waitForTimeout(300)
        const { duration, what } = slowestOf(await takePresses())
        slowest.push({ duration, what: `${what} in ${content.content.info.asset_type_alias} "${asset_name}"` })
      }
      found(told(slowestOf(slowest.slice(-exercises.length))))
    })
  }

  test('The slowest press of all types', () => {
    // The list is empty if this test runs alone, or in a new worker after a failed test.
    if (slowest.length) found(`${told(slowestOf(slowest))}; ${slowest.length} of ${assets.length} exercises played`)
  })
})

for (const [form, device, turns] of [
  ['single pages', PHONE, 8],
  ['spreads', DESKTOP, 4],
] as const) {
  test.describe(() => {
    test.use(device)
    test(`The frames of a book's turns as ${form}, on a processor slowed four times`, async ({
      browser,
      page,
      play,
    }) => {
      await play([lostKite])
      const strip = page.getByRole('button', { name: 'Next page' })
      await expect(strip).toBeVisible()
      await slowFourTimes(page)
      const script: number[] = []
      const drawn: number[] = []
      // One trace for each turn: in a common one, the pause between two turns would look like a
      // very long frame.
      for (let turn = 0; turn < turns; turn++) {
        await browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline.frame'] })
        script.push(...(await strip.evaluate(framesOfTurn)))
        drawn.push(...drawnFrames(await browser.stopTracing()))
      }
      found(`on the screen ${spread(drawn)} (aim: 95 % within 34)`)
      found(`for the page's script ${spread(script)}`)
    })
  })
}

function spread(frames: number[]): string {
  // The 100th percentile is the largest value. Of 50 frames, the 95th is the 48th in order, as
  // 47.5 is rounded up.
  const [median, most, longest] = [50, 95, 100].map((percent) => Math.round(percentile(percent, frames)))
  return `${frames.length} frames, median ${median} ms, 95 % within ${most} ms, longest ${longest} ms`
}

/** The milliseconds from frame to frame on the screen: the browser moves a leaf on while the page's script is busy. */
function drawnFrames(trace: Buffer): number[] {
  const { traceEvents } = JSON.parse(trace.toString()) as { traceEvents: { name: string; ts: number }[] }
  // A trace counts in microseconds. The times are sorted because the next line takes each from the
  // one after it: 0, 16 and 50 ms give 16 and 34.
  const times = traceEvents.flatMap(({ name, ts }) => (name === 'DrawFrame' ? [ts / 1000] : [])).sort((a, b) => a - b)
  return times.slice(1).map((time, place) => time - (times[place] ?? time))
}

/** Presses a turning strip, and answers the milliseconds from frame to frame until the leaf lies. Runs in the page. */
async function framesOfTurn(strip: HTMLElement): Promise<number[]> {
  const frame = () => new Promise(requestAnimationFrame)
  const frames: number[] = []
  const start = await frame()
  strip.click()
  // The clock is that of the frames, so the one that crosses the limit still counts: after a frame
  // at 790 ms, one at 806 ms is added and ends the loop.
  for (let last = start; last - start < 800;) {
    const now = await frame()
    frames.push(now - last)
    last = now
  }
  return frames
}

test("The largest exercise's own code", () => {
  const exercises = readdirSync('src/exercises', { recursive: true }).map((file) => basename(String(file), '.vue'))
  const [largest] = readdirSync('dist/client/assets')
    .filter((file) => file.endsWith('.js') && exercises.some((name) => file.startsWith(`${name}-`)))
    .map((file) => ({ file, size: gzipSync(readFileSync(`dist/client/assets/${file}`)).length / 1024 }))
    .sort((one, other) => other.size - one.size)
  found(`${largest?.size.toFixed(1)} KiB gzip, ${largest?.file} (aim: 20)`)
})
