/*
 * Plays board games in which the dice choose the cell to answer. Each try rolls anew, reads the
 * cell from the page and writes the answer that the recipe holds for it.
 */
import { expect } from '@playwright/test'
import type { Hands } from '../hands'
import type { Recipe, Recipes } from '../recipe'

/** Answers the cell on which the dice land. */
async function roll({ main, press }: Hands, answers: string[]): Promise<string> {
  await press('Roll')
  const landed = main.locator('[aria-current="location"]')
  await expect(landed).toBeVisible()
  // The id holds row and column, counted from 1: "2_3" in 'Roll and name it' gives "umbrella".
  const [row = 0, column = 0] = (await landed.getAttribute('id'))?.split('_').map(Number) ?? []
  return answers[row - 1]?.split(' ')[column - 1] ?? ''
}

const board = (...answers: string[]): Recipe => ({
  // The right word in capitals has to count as wrong.
  wrong: async (hands) => hands.write((await roll(hands, answers)).toUpperCase()),
  right: async (hands) => hands.write(await roll(hands, answers)),
})

export const recipes: Recipes = {
  'Roll and name it': board('dog mango kite fish', 'carrot monkey umbrella onion', 'rabbit ship potato cat'),
  'Roll into the past': board('went ate saw', 'bought read ran', 'grew swam wrote'),
}
