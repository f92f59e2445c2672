/*
 * Plays the exercises in which a text is read aloud and its words light up in time. Both recipes
 * go through `followWords`, which jumps to a word, starts the sound and watches the page for three
 * lit words; they differ in the name of the play button and in what follows.
 */
import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'

/** A press on the fifth word moves the sound there; played on, every word is lit in its turn and at its time. */
export async function followWords({ main, touch, press }: Hands, playButton: string, rate = 1) {
  // A passage inside an inert part of the page is passed over.
  const passage = main.locator('.passage:not([inert] *)').last()
  const fifth = passage.locator('[data-begin]').nth(4)
  await touch(fifth)
  // `nth(4)` and `data-index` both count from 0, so the fifth word is 4 in each.
  await expect(passage.locator('.speaking')).toHaveAttribute('data-index', '4')
  const position = await passage.locator('audio').evaluate((audio: HTMLAudioElement) => audio.currentTime)
  // `toBeCloseTo` compares to two decimals by default: a word that begins at 1.2 must leave the
  // sound within 0.005 of 1.21.
  expect(position).toBeCloseTo(Number(await fifth.getAttribute('data-begin')) + 0.01)

  // The page notes each word as it lights up, with the sound's position.
  const noted = await passage.evaluateHandle((text) => {
    const audio = text.querySelector('audio') as HTMLAudioElement
    const lit: { index: number; isInTime: boolean; rate: number }[] = []
    new MutationObserver(() => {
      for (const { dataset } of text.querySelectorAll<HTMLElement>('.speaking')) {
        const into = audio.currentTime - Number(dataset.begin)
        const isInTime = into >= 0 && into < Number(dataset.dur) + 0.1
        lit.push({ index: Number(dataset.index), isInTime, rate: audio.playbackRate })
      }
    }).observe(text, { subtree: true, attributeFilter: ['class'] })
    // The handle keeps pointing at this array in the page, so each later `jsonValue()` also sees
    // the words that were pushed since.
    return lit
  })
  await press(playButton)
  await expect.poll(async () => (await noted.jsonValue()).length).toBeGreaterThan(2)
  const lit = (await noted.jsonValue()).slice(0, 3)
  expect(lit).toMatchObject(Array(3).fill({ isInTime: true, rate }))
  // Three different indexes show that the light moved on and did not merely flash on one word.
  expect(new Set(lit.map(({ index }) => index)).size).toBe(3)
}

export const recipes: Recipes = {
  'The first rain': {
    right: async (hands) => {
      await followWords(hands, 'Listen to the text')
      await hands.speak()
    },
  },
  'At the library': { alone: (hands) => followWords(hands, 'Play the text'), score: 1 },
}
