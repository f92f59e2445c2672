/*
 * Presses that fill gaps in words and sentences, each a gap's name followed by what goes into it.
 */
import type { Recipes } from '../recipe'

export const recipes: Recipes = {
  'One letter is missing': {
    wrong: ({ press }) => press('Before c', 'a'),
    // A filled gap carries its letter in its name, so `After f: e` picks it again to put `i` in
    // place of `e`.
    right: ({ press }) => press('After c', 'a', 'After f', 'e', 'After f: e', 'i', 'After g', 'o'),
  },
  'A little word is missing': {
    wrong: ({ press }) => press('Before We', 'to'),
    right: ({ press }) => press('After walk', 'to', 'After Take', 'an', 'After good', 'at'),
  },
}
