/*
 * Presses that play two listening exercises, keyed by the exercise's name. The runner in `walk.ts`
 * plays `wrong` first and submits it as a failed try, then plays `right` and submits again.
 */
import type { Recipes } from '../recipe'

export const recipes: Recipes = {
  'One sound apart': {
    isUnlisted: true,
    wrong: ({ press }) => press('Show Image', 'Show second image', 'The second is right'),
    right: ({ press }) => press('The first is right', 'sheep', 'The second is right', 'cap', 'The first is right'),
  },
  'What did she say?': {
    isUnlisted: true,
    wrong: ({ press }) => press('The first is right'),
    right: async ({ press }) => {
      await press('The second is right')
      await press('She bought a coat at the market.', 'The first is right')
      await press('Look at that big ship!', 'The second is right')
    },
  },
}
