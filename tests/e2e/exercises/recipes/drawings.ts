import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'

const PAIRS = ['rabbit', 'carrot', 'monkey', 'banana', 'dog', 'bone', 'cat', 'fish']

/** Presses the middle of each part, also where a line lies over it. */
async function pressParts({ main, touch }: Hands, ...names: string[]) {
  for (const name of names) await touch(main.getByRole('button', { name, exact: true }), { force: true })
}

export const recipes: Recipes = {
  'Paint the little house': {
    wrong: ({ press }) => press('Colour 1', 'sun', 'door', 'Colour 2', 'tree', 'Colour 3', 'roof'),
    // The paint of the first try is still there.
    right: ({ press }) => press('Colour 4', 'door'),
    score: 0.75,
  },
  'Who eats what?': {
    wrong: (hands) => pressParts(hands, ...PAIRS, 'cat', 'bone'),
    right: async (hands) => {
      await hands.press('rabbit', 'banana')
      await pressParts(hands, 'Line 1', 'Line 1')
      await expect(hands.main.getByRole('button', { name: 'Line 1' })).toBeHidden()
      await pressParts(hands, ...PAIRS)
    },
    score: 0.8,
  },
}
