/*
 * Plays the exercises in which words are put together into sentences or sorted into groups. Where
 * an exercise has several rounds or its own verdicts, the recipe is `alone` and checks them
 * itself, with `build` for one sentence of the game; the others leave submitting to the runner.
 */
import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'

/**
 * Presses the words in order, submits and closes the verdict. The name must match exactly, since
 * "Correct" would otherwise also be found in "Incorrect".
 */
async function build({ page, press }: Hands, words: string[], verdict: string) {
  await press(...words, 'submit')
  await expect(page.getByRole('dialog', { name: verdict, exact: true })).toBeVisible()
  await press('OK')
}

export const recipes: Recipes = {
  'A question and its answer': {
    wrong: ({ press }) => press('Does', 'you'),
    right: async ({ main, press, touch, dragOnto }) => {
      const line = (number: number) => main.getByRole('group', { name: `Sentence ${number}` })
      // One word too many and one on the wrong line are put in on purpose: `likes` is touched and
      // `Yes,` dragged to the second line before the rest is filled in.
      await press('Do', 'you', 'likes', 'like', 'Yes,')
      await touch(line(1).getByText('likes'))
      await dragOnto(line(1).getByText('Yes,'), line(2))
      await press('1.', 'mangoes?', '2.', 'I', 'do.')
    },
  },
  'Late and hungry': {
    alone: async (hands) => {
      await build(hands, ["YOU'RE", 'LATE'], 'Correct')
      await build(hands, ["YOU'RE", 'LATE'], 'Correct')
      await build(hands, ['WE', 'IS', 'LATE'], 'Incorrect')
      // Three sentences were submitted, yet the count is 1: the repeated one and the wrong one add
      // nothing.
      await expect(hands.main).toContainText('01 / 03')
      await build(hands, ['WE', 'ARE', 'LATE'], 'Correct')
      await build(hands, ['SHE', 'IS', 'HUNGRY'], 'Correct')
    },
    score: 1,
  },
  'At the market': {
    alone: async ({ main, press, touch, speak }) => {
      await press('Mango', 'Listen')
      await speak()
      // Not awaited yet: the listener has to be in place before Play is pressed, or a short sound
      // could end unnoticed.
      const played = main
        .locator('audio')
        .evaluate((sound) => new Promise((ended) => (sound.onended = () => ended(true))))
      await touch(main.getByRole('button', { name: 'Play' }))
      await played
      await press('Onion')
      await expect(main.getByRole('button', { name: 'Stop' })).toHaveCount(0)
    },
    score: 1,
  },
  'Fruit, vegetable or animal?': {
    wrong: ({ press }) => press('GOAT', 'MANGO'),
    right: async ({ press, drag }) => {
      await press('MANGO', 'ONION', 'BANANA', 'GRAPES', 'ONION', 'SHEEP')
      await drag(['SHEEP', 'Animals'])
      await press('Vegetables', 'ONION', 'CARROT', 'POTATO', 'Animals', 'GOAT')
    },
  },
}
