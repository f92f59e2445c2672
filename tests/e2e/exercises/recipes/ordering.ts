import type { Recipes } from '../recipe'

export const recipes: Recipes = {
  'A story before bed': {
    wrong: ({ drag }) => drag(['night.', 'Your sentence'], ['My', 'Your sentence']),
    right: ({ press }) => press('My', 'grandmother', 'tells', 'us', 'a', 'story', 'every', 'night.'),
  },
}
