import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'
import { followWords } from './read-along'

export async function leafTo({ page, main, touch }: Hands, number: number) {
  await touch(main.getByRole('button', { name: 'Go To' }))
  await touch(page.getByRole('menuitem', { name: `${number}`, exact: true }))
  await expect(main.getByRole('group', { name: `Page ${number}` })).toBeVisible()
}

/** Records the open page that asks for it, and waits until the recording is sent or has failed. */
export async function readAloud({ page, main, press }: Hands) {
  await press('Recording')
  await expect(main.getByRole('button', { name: 'Stop recording' })).toBeVisible()
  // What seems a slip takes no earlier recording's place.
  await page.waitForTimeout(1_500)
  await press('Stop recording')
  await expect(main.getByRole('button', { name: 'Play your recording' })).toBeEnabled()
  await expect(main.locator('.q-spinner')).toHaveCount(0)
}

export const recipes: Recipes = {
  'The lost kite': {
    right: async (hands) => {
      for (const number of [2, 7]) {
        await leafTo(hands, number)
        await readAloud(hands)
      }
    },
    score: 1,
  },
  'The slow turtle': {
    right: async (hands) => {
      await hands.press('Next page', 'Speed')
      await hands.touch(hands.page.getByRole('menuitemradio', { name: '-1' }))
      await followWords(hands, 'Play the text', 0.8)
      // A turn stops the voice, and a recording too, which is kept.
      await hands.press('Next page', 'Previous page', 'Recording')
      await expect(hands.main.getByRole('button', { name: 'Stop recording' })).toBeVisible()
      await hands.press('Next page')
    },
    score: 1,
  },
  'The night train': {
    right: async (hands) => {
      await hands.press('Next page', 'Play the narration', 'Pause the narration')
      await leafTo(hands, 4)
      await readAloud(hands)
    },
    score: 1,
  },
}
