/*
 * Plays the exercises that are answered by recording speech. A recipe with `alone` submits by
 * itself, while those with `right` leave the last Submit to the runner.
 */
import type { Recipes } from '../recipe'

export const recipes: Recipes = {
  'At the bookshop': {
    alone: async ({ press, speak }) => {
      await speak(0)
      await speak(1)
      await press('Submit', 'Stars 4')
    },
    score: 0.8,
  },
  'The rooftop garden: read aloud': {
    right: async ({ press, speak }) => {
      for (const sentence of [
        'The pupils of Class 6 carried forty old buckets up to the roof of their school.',
        'Meera’s grandmother showed them how to mix soil with dry leaves.',
        'One Monday morning, Samuel saw the first green leaves.',
      ]) {
        // The sentence has to be opened first, for `speak` records for the one that is open.
        await press(sentence, 'Play')
        await speak()
      }
    },
  },
  'The final in the rain': {
    right: async ({ page, press, speak }) => {
      await press('put off')
      await speak()
      // The dialog is closed here because the runner presses Submit on the page next.
      await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
    },
    score: 1,
  },
}
