/*
 * Fills gaps by pressing or dragging words, by typing and by selecting.
 */
import type { Recipes } from '../recipe'

export const recipes: Recipes = {
  'Too small, too hot': {
    wrong: ({ press }) => press('tall', 'hot'),
    // "new" is dropped on the gap that "tall" already holds, and has to end up there.
    right: ({ drag }) => drag(['tall', 'Gap 1'], ['new', 'Gap 1'], ['hot', 'Gap 2']),
  },
  'Names begin with a capital letter': {
    wrong: ({ write }) => write('tuesday', 'January'),
    right: ({ write }) => write('Tuesday', 'January'),
  },
  'A Sunday at the lake': {
    // The first word is right, but three boxes stay empty.
    wrong: ({ write }) => write('went'),
    right: ({ write }) => write('went', 'sat', 'caught', 'didn’t keep'),
  },
  'At, on or in?': {
    wrong: ({ select }) => select('on'),
    right: ({ select }) => select('in', 'on', 'at', 'before'),
  },
}
