/*
 * Builds a sentence from words and puts sentences in order, by pressing and by dragging.
 */
import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'

const stepsOf = ({ main }: Hands) => main.getByRole('group', { name: 'Sentences' }).getByRole('button')

/** By pressing a sentence, and then the place for it. */
async function arrange(hands: Hands, firstWords: string[]) {
  // Places are filled from the first on. Both locators look at the page anew for each press, so a
  // list that has changed in between does no harm.
  for (const [place, word] of firstWords.entries()) {
    await hands.touch(stepsOf(hands).filter({ hasText: word }))
    await hands.touch(stepsOf(hands).nth(place))
  }
}

export const recipes: Recipes = {
  'A story before bed': {
    // Two words in the wrong order, with the rest left out.
    wrong: ({ drag }) => drag(['night.', 'Your sentence'], ['My', 'Your sentence']),
    right: ({ press }) => press('My', 'grandmother', 'tells', 'us', 'a', 'story', 'every', 'night.'),
  },
  'How to make lemonade': {
    wrong: (hands) => arrange(hands, ['Finally', 'First', 'Then', 'Add']),
    right: async (hands) => {
      await arrange(hands, ['First', 'Then', 'Add', 'Finally'])
      // The fourth button is dragged onto the one after it, and "Finally" must still come last.
      await hands.dragOnto(stepsOf(hands).nth(3).locator('.handle'), stepsOf(hands).nth(4))
      await expect(stepsOf(hands).last()).toContainText('Finally')
    },
  },
}
