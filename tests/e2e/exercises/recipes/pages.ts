/*
 * Works through pages that have their own buttons, sounds, films and slides, and checks what each
 * press shows or plays. The recipes are played alone and expect a score of 1. `listen` serves
 * other recipes too: it gives back a function that reads the sounds noted so far.
 */
import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'

/** Notes every sound that is started from now on. */
export async function listen({ page }: Hands) {
  // The list stays in the page and only a handle to it comes back, so it lasts until the page is
  // loaded anew.
  const heard = await page.evaluateHandle(() => {
    const files: string[] = []
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = function () {
      // Only the file name is kept, without the path before it.
      files.push(this.src.replace(/.*\//, ''))
      // The real `play` still runs, so the page behaves as usual and gets its promise.
      return play.call(this)
    }
    return files
  })
  // Each call fetches the list as it is at that moment, which lets a caller poll it.
  return () => heard.jsonValue()
}

async function stepThrough({ page, main, press }: Hands) {
  const steps = { Examples: 'an umbrella', 'The rule': 'before a vowel sound', 'Your turn': 'Now you' }
  for (const [label, words] of Object.entries(steps)) {
    // Hidden before the press and visible after it: only so does the press prove anything.
    await expect(main.getByText(words)).toBeHidden()
    await press(label)
    await expect(main.getByText(words)).toBeVisible()
  }
  await expect(page.locator('#showcontrolbuttonid')).toBeHidden()
  await press('Refresh', 'Examples')
  // After Refresh the steps start over, so the words of the last step must be gone again.
  await expect(main.getByText('Now you')).toBeHidden()
}

async function touchDrawings(hands: Hands) {
  const { main, press } = hands
  await expect(main.locator('#fish')).toBeVisible()
  await expect(main.locator('#goat-name')).toBeHidden()
  const heard = await listen(hands)
  await press('goat', 'ship')
  // Only names made visible count, in the order of the page.
  await expect(main.locator('[id$=-name]:visible')).toHaveText(['goat', 'ship'])
  expect(await heard()).toEqual(['this-is-a-goat.mp3', 'this-is-a-ship.mp3'])
}

async function watchAndSpeak({ page, main, press }: Hands) {
  const isPaused = () => main.locator('video').evaluate((film: HTMLVideoElement) => film.paused)
  await press('Full Screen', 'Play the film', 'Small Screen')
  // The film must keep playing when the screen changes back to small.
  expect(await isPaused()).toBe(false)
  await press('Pause the film', 'Show the words')
  expect(await isPaused()).toBe(true)
  await expect(main.getByText('Can I help you?')).toBeVisible()
  await main.getByRole('button', { name: 'Hint' }).dblclick()
  await expect(main.getByText('The missing words: please')).toBeVisible()
  await press('Listen')
  await expect(main.getByText('Now you')).toBeVisible()

  await press('Record')
  await page.waitForTimeout(2_000)
  await press('Stop', 'Play the recording')
  // An id that begins with a digit cannot be written as `#4_audio` in a selector, hence the
  // attribute.
  const recording = main.locator('[id="4_audio"]')
  await expect.poll(() => recording.evaluate((sound: HTMLAudioElement) => sound.currentTime)).toBeGreaterThan(0)
  // Wide: on a busy machine the microphone opens late, and the press comes late.
  expect(await recording.evaluate((sound: HTMLAudioElement) => sound.duration)).toBeGreaterThan(0.5)
}

async function turnSlides({ page, main, press }: Hands) {
  // `exact` keeps other buttons with "next" in their names out.
  const next = page.getByRole('button', { name: 'Next', exact: true })
  await press('Answer')
  await expect(main.getByText('At the ticket office.')).toBeVisible()
  await press('Slide after')
  await expect(page.getByText(/Page \d\.2 of 3/)).toBeVisible()
  await expect(main.locator('video')).toBeVisible()
  // Next must stay away until the last page is reached, and is looked for again at the end.
  await expect(next).toBeHidden()
  await press('Slide after', 'Page after')
  await expect(main.getByRole('heading')).toHaveText('luggage')
  await expect(main.getByRole('button', { name: 'Slide before' })).toBeHidden()
  await press('Page after')
  await expect(main.getByRole('heading')).toHaveText('engine')
  await expect(next).toBeVisible()
}

async function askParrot({ main, press }: Hands) {
  await press('Answer')
  // The picture's file name shows that the answer has brought up the cartoon.
  await expect(main.locator('img[src$="cartoon_1.svg"]')).toBeVisible()
}

export const recipes: Recipes = {
  'A or an?': { alone: stepThrough, score: 1 },
  'On the farm and by the sea': { alone: touchDrawings, score: 1 },
  'Buying a ticket': { alone: watchAndSpeak, score: 1 },
  'By train': { alone: turnSlides, score: 1 },
  'Ask the parrot': { alone: askParrot, score: 1 },
}
