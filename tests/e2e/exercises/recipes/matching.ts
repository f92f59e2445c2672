/*
 * Puts cards in order by swapping them, then moves one by its handle, and presses a word to see
 * its examples. Places count from 0 in the code and from 1 in their names.
 */
import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'

const placeOf = ({ main }: Hands, place: number) => main.getByRole('group', { name: `Place ${place + 1}` })

/** By pressing two cards at a time. */
async function arrange(hands: Hands, order: string[]) {
  for (const [place, wanted] of order.entries()) {
    const there = (await placeOf(hands, place).innerText()).trim()
    // A card already in place is left alone. From eggs, milk, honey, wool to wool, eggs, milk,
    // honey takes three swaps, and the last place needs none.
    if (there !== wanted) await hands.press(wanted, there)
    await expect(placeOf(hands, place)).toHaveText(wanted)
  }
}

export const recipes: Recipes = {
  'What do we get from them?': {
    wrong: (hands) => arrange(hands, ['eggs', 'milk', 'honey', 'wool']),
    right: async (hands) => {
      await arrange(hands, ['wool', 'eggs', 'milk', 'honey'])
      // A finger beside the handle only scrolls.
      if (hands.hasTouch) await hands.dragOnto(placeOf(hands, 0), placeOf(hands, 1))
      // Held over the third place, and let go outside the list.
      const handle = placeOf(hands, 0).locator('.handle')
      await hands.dragOnto(handle, placeOf(hands, 2), hands.main.getByText('a sheep'))
      // The first and third cards have changed places; the ones between and after stay.
      await expect(hands.main.getByRole('group', { name: 'Place' })).toHaveText(['milk', 'eggs', 'wool', 'honey'])
    },
  },
  'One and many': {
    alone: async ({ main, press }) => {
      await press('tooth')
      await expect(main.getByRole('group', { name: 'Examples' })).toHaveText(/a loose tooth.*Brush your teeth/)
    },
    score: 1,
  },
}
