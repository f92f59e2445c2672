/*
 * Answers exercises in which options are chosen or statements are judged. Some wrong tries first
 * use the sounds, pictures or film of the page, so these are checked before anything is submitted.
 * A wrong try may hold a false answer or merely leave statements open.
 */
import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipes } from '../recipe'
import { listen } from './pages'

/** Instruction, question and last answer are read out, and the picture of that answer is shown large. */
async function hearAndSee(hands: Hands) {
  const { main, press, touch } = hands
  // Has to come before the presses, since only sounds started after it are noted.
  const heard = await listen(hands)
  await press('Play', 'Sound')
  await touch(main.getByRole('button', { name: 'Sound' }).last())
  // Polled, because a sound may start a little after its press. The list must match in order and
  // without extras.
  await expect.poll(heard).toEqual(['look-at-the-pictures.mp3', 'which-animal-can-fly.mp3', 'the-turtle.mp3'])
  await touch(main.getByRole('button', { name: 'Picture' }).last())
  await expect(main.getByAltText('Picture').last()).toHaveAttribute('src', /turtle/)
}

async function watchFilm({ main, press }: Hands) {
  // An image that has not loaded has a natural width of 0.
  await expect(main.getByAltText('Picture')).not.toHaveJSProperty('naturalWidth', 0)
  await press('Video', 'Play the video')
  // Time past 0 shows that the film really runs, not only that its player is there.
  await expect(main.locator('video')).not.toHaveJSProperty('currentTime', 0)
}

export const recipes: Recipes = {
  'Which animal can fly?': {
    wrong: async (hands) => {
      await hearAndSee(hands)
      await hands.press('the turtle')
    },
    right: ({ press }) => press('the parrot'),
  },
  'Food that grows on trees': {
    // One right and one wrong choice together must not pass.
    wrong: ({ press }) => press('mangoes', 'onions'),
    right: async ({ press, pressTwice }) => {
      // The spot is found once and pressed twice, 100 milliseconds apart, so the second press
      // lands on whatever is there by then.
      await pressTwice('mangoes')
      await press('coconuts')
    },
  },
  'Ship or sheep?': {
    wrong: ({ judge }) => judge(['ship', 'Recording 1 fits']),
    right: ({ judge }) =>
      judge(['ship', 'Recording 2 fits'], ['cup', 'Recording 1 fits'], ['goat', 'Recording 2 fits']),
  },
  'From seed to sunflower': {
    wrong: async (hands) => {
      await watchFilm(hands)
      // This judgement is right in itself. The try is wrong because the other four statements stay
      // open.
      await hands.judge(['A seed needs soil and water.', 'True'])
    },
    right: ({ judge }) =>
      judge(
        ['A seed needs soil and water.', 'True'],
        ['The leaves come before the root.', 'False'],
        ['The leaves grow towards the light.', 'True'],
        ['The flower has new seeds in it.', 'True'],
        ['A sunflower opens after one day.', 'False'],
      ),
  },
  'The new neighbour': {
    // "friendly" belongs to the answer and "dog" does not.
    wrong: ({ press }) => press('friendly', 'dog'),
    right: ({ press }) => press('noisy', 'friendly', 'small', 'brown', 'old'),
  },
  'Asking politely': {
    wrong: ({ press }) => press('Give me a pen.'),
    right: ({ press }) => press('Could I borrow a pen, please?'),
  },
  'The rooftop garden: what did they buy?': {
    wrong: ({ press }) => press('new umbrellas'),
    right: ({ press }) => press('seeds and a bowl of water for the birds'),
  },
  'The rooftop garden: did it happen?': {
    wrong: ({ judge }) => judge(['The first leaves came up after two days.', 'Yes']),
    right: ({ judge }) =>
      judge(
        ['The pupils planted vegetables in old buckets.', 'Yes'],
        ['The first leaves came up after two days.', 'No'],
        ['Umbrellas kept the heavy rain off the plants.', 'Yes'],
        ['The pupils sold their vegetables at the market.', 'No'],
      ),
  },
}
