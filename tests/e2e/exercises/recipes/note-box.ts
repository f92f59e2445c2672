/*
 * Writes two texts and records speech; without a wrong try or a score, 0 is expected.
 */
import type { Recipes } from '../recipe'

export const recipes: Recipes = {
  'My best day': {
    right: async ({ write, speak }) => {
      await write('I went to the sea with my aunt.', 'I liked the boat.')
      await speak(0)
    },
  },
}
