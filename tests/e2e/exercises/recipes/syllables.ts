/*
 * Plays the exercises in which a word or sentence is divided by pressing the gaps. `submit`
 * presses the breaks, hands them in and checks the message.
 */
import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'

/**
 * `attempt` is the number that the button must show before the press, so each call also checks how
 * many tries were counted. With no breaks, only the button is pressed.
 */
async function submit({ page, press }: Hands, breaks: string[], attempt: number, message: string) {
  await press(...breaks.map((start) => `Break after ${start}`), `Submit (${attempt} of 3)`)
  await expect(page.getByRole('dialog', { name: 'Alert!' })).toContainText(message)
  await press('OK')
}

export const recipes: Recipes = {
  'Clap the word': {
    alone: async (hands) => {
      await submit(hands, [], 1, 'Please attempt!')
      // Starts at 1 again, because the empty submission before it used up no attempt.
      for (const attempt of [1, 2, 3]) await submit(hands, ['ra'], attempt, 'Wrong!')
      await hands.press('Show Answer')
      await expect(hands.main.getByRole('checkbox', { checked: true })).toHaveAccessibleName('Break after rab')
      await submit(hands, ['mon'], 1, 'Correct Answer!!')
      await submit(hands, ['um'], 1, 'Wrong!')
      await expect(hands.page.getByRole('button', { name: /^(Next|Finish)$/ })).toHaveCount(0)
      // Solved at the second try, this word earns two thirds: (0 + 1 + 0.67) / 3 gives the 0.56
      // below.
      await submit(hands, ['umbrel', 'um'], 2, 'Correct Answer!!')
    },
    // Nothing, all, two thirds.
    score: 0.56,
  },
  'Where do you pause?': {
    wrong: ({ press }) => press('Break after bell'),
    right: ({ press }) => press('Break after rang', 'Break after pears', 'Break after apples', 'Break after rains'),
  },
}
