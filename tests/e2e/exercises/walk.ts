/*
 * Joins the recipe files to the demo exercises and plays them. On import it reads the folder of
 * recipes, loads each file and pairs its recipes with the assets of the same name. `follow` then
 * plays one exercise with the given hands, including the wrong try where the recipe has one.
 */
import { readdirSync } from 'node:fs'
import { expect } from '@playwright/test'
import { demoAssets, demoBooks } from '../../../server/demo/assets/all'
import type { Hands } from './hands'
import type { Recipe, Recipes } from './recipe'

export const assets = [...demoAssets, ...demoBooks]

/** Every file of recipes, with the demo assets that it plays. */
export const families = await Promise.all(
  readdirSync(new URL('recipes', import.meta.url)).map(async (file) => {
    const { recipes } = (await import(`./recipes/${file}`)) as { recipes: Recipes }
    // An asset without a recipe in this file drops out; two assets of one name would both be
    // played.
    const exercises = assets.flatMap((asset) => {
      const recipe = recipes[asset.asset_name]
      return recipe ? [{ ...asset, recipe }] : []
    })
    return { family: file.replace('.ts', ''), recipes, exercises }
  }),
)

/** Plays an exercise until the way on is offered. */
export async function follow(recipe: Recipe, hands: Hands) {
  // Such a recipe does its own submitting and checks its own verdicts.
  if ('alone' in recipe) return recipe.alone(hands)
  if (recipe.wrong) {
    await recipe.wrong(hands)
    await submit(hands, 'Submit (1 of 3)', 'Incorrect! Try again!')
  }
  await recipe.right(hands)
  // After a wrong try the button counts 2 of 3 and a verdict is checked; without one, Submit is
  // just pressed.
  await (recipe.wrong ? submit(hands, 'Submit (2 of 3)', 'Correct answer!') : hands.press('Submit'))
}

async function submit({ page, press }: Hands, button: string, verdict: string) {
  await press(button)
  await expect(page.getByRole('dialog', { name: verdict })).toBeVisible()
  await press('OK')
  // Only then is a list shuffled anew.
  await expect(page.getByRole('dialog', { name: verdict })).toBeHidden()
}
