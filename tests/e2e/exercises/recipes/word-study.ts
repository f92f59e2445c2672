/*
 * Plays the exercises for studying words: one is looked through, the other is spoken. Each expects
 * the full score.
 */
import { expect } from '@playwright/test'
import type { Recipes } from '../recipe'

export const recipes: Recipes = {
  'Words to look at and listen to': {
    alone: async ({ main, press }) => {
      await press('Next word: fly', 'Noun /flaɪ/')
      await expect(main).toContainText(/CEFR B1.*a small insect/)
      await press('Refresh')
      await expect(main.getByRole('heading', { name: 'watch' })).toBeVisible()
    },
    score: 1,
  },
  'Say it clearly': {
    right: async ({ main, press, speak }) => {
      await press('My goat needs a coat in the rain.', 'RAIN', 'Play the video')
      await speak()
      await press('COAT')
      // This word offers no Record at first; the waveform has to be asked for before `speak` can
      // follow.
      await expect(main.getByText('Record', { exact: true })).toBeHidden()
      await press('Play to view waveform')
      await speak()
    },
    score: 1,
  },
}
