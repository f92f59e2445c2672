/*
 * Plays a conversation by pressing three replies in order, first with unfitting ones and then with
 * those that fit.
 */
import type { Recipes } from '../recipe'

export const recipes: Recipes = {
  'At the ticket office': {
    wrong: ({ press }) => press('Give me tickets.', 'Take back', 'I am fine, thank you.'),
    right: ({ press }) =>
      press(
        'Yes, please. Two tickets to Jaipur.',
        'Return, please. We are coming back on Sunday.',
        'Thank you very much. Goodbye!',
      ),
  },
}
