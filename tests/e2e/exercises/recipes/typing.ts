/*
 * Types the answers of the writing exercises, one text for each field in order. Without a `wrong`,
 * the runner submits just once.
 */
import type { Recipes } from '../recipe'

export const recipes: Recipes = {
  'Difficult words': {
    wrong: ({ write }) => write('kitchen', 'colur', 'wednesday', 'umbrela'),
    // The space after `umbrella` is meant: it must not make the answer wrong.
    right: ({ write }) => write('kitchen', 'color', 'Wednesday', 'umbrella '),
  },
  'A message from the dentist': {
    right: ({ write }) => write('The dentist in Station Road.', 'Thursday, half past ten.', 'Ring them if not.'),
  },
  'More than big and happy': {
    wrong: ({ write }) => write('large', 'small'),
    right: ({ write }) => write('large', 'huge', 'glad', 'merry', 'quick'),
  },
}
