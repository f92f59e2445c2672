/*
 * Plays the games in which words are spelled letter by letter into slots. `spell` plays one try
 * from the first letter to the closed verdict, and the recipes chain such tries, with good and bad
 * words, to reach a known score.
 */
import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'

/** Presses each letter and then its slot, submits, and answers the verdict with this button. */
export async function spell({ page, main, touch, press }: Hands, word: string, button: string) {
  // Entries count from 0 and slots from 1, so the G of GOAT goes to Slot 1.
  for (const [slot, letter] of [...word].entries()) {
    await press(letter)
    await touch(main.getByRole('button', { name: `Slot ${slot + 1}` }))
  }
  await press('Submit')
  await touch(page.getByRole('dialog').getByRole('button', { name: button }))
  // The next try would press letters behind the dialog if it were still open.
  await expect(page.getByRole('dialog')).toBeHidden()
}

export const recipes: Recipes = {
  'Spell what you see': {
    alone: async (hands) => {
      await hands.drag(['O', 'Your word'])
      await hands.touch(hands.main.getByRole('button', { name: /Slot \d: O/ }))
      await spell(hands, 'GAOT', 'Try Again')
      await spell(hands, 'GOAT', 'Next')
      await spell(hands, 'SHEEP', 'Next')
      // Three failed tries use up the word, so the third verdict offers Show Answer. The four
      // words then give (0.67 + 1 + 0 + 1) / 4, or 0.67.
      for (const button of ['Try Again', 'Try Again', 'Show Answer']) await spell(hands, 'PAC', button)
      await hands.press('Next')
      await spell(hands, 'COAT', 'Next')
    },
    // Two thirds, all, nothing, all.
    score: 0.67,
  },
  'Five letters, many words': {
    alone: async (hands) => {
      await spell(hands, 'PA', 'Try Again')
      for (const word of ['COAT', 'CAP', 'POT']) await spell(hands, word, 'Next')
      // The recipe ends only when the timer has run down; PA counts for nothing, so 3 / 8 remains.
      await expect(hands.main.getByRole('timer')).toContainText('00:00:00')
    },
    // Three of eight words.
    score: 0.375,
  },
}
