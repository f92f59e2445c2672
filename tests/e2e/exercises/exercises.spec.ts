import { readdirSync } from 'node:fs'
import { demoAssets } from '../../../server/demo/assets/all'
import { accessibilityFaults } from '../accessibility'
import { expect, test } from '../play'
import { handsOf, type Hands } from './hands'
import type { Recipe, Recipes } from './recipe'

const families = await Promise.all(
  readdirSync(new URL('recipes', import.meta.url)).map(async (file) => {
    const { recipes } = (await import(`./recipes/${file}`)) as { recipes: Recipes }
    return { family: file.replace('.ts', ''), recipes }
  }),
)

test('every demo asset has a recipe', () => {
  const named = families.flatMap(({ recipes }) => Object.keys(recipes))
  expect(named.sort()).toEqual(demoAssets.map(({ asset_name }) => asset_name).sort())
})

for (const { family, recipes } of families) {
  test(`${family}: every exercise is played, judged and put on record`, async ({ page, hasTouch, play, records }) => {
    test.setTimeout(180_000)
    const exercises = demoAssets.flatMap((asset) => {
      const recipe = recipes[asset.asset_name]
      return recipe ? [{ ...asset, recipe }] : []
    })
    const hands = handsOf(page, hasTouch)
    await page.addLocatorHandler(page.getByText('Do you want to skip'), () => hands.press('Yes'), { noWaitAfter: true })
    await play(exercises)

    for (const [place, { asset_name, recipe }] of exercises.entries()) {
      await test.step(asset_name, async () => {
        await expect(page.getByText(new RegExp(`Page ${place + 1}[. ]`))).toBeVisible()
        expect.soft(await accessibilityFaults(page, 'main'), asset_name).toEqual([])
        await follow(recipe, hands)
        await hands.press(place < exercises.length - 1 ? 'Next' : 'Finish')
      })
    }

    await expect.poll(records).toHaveLength(exercises.length)
    const scores = (await records()).map(({ context, outcome }) => [context.assetId, outcome.genericScore])
    const expected = exercises.map(({ asset_uid, recipe }) => [asset_uid, scoreOf(recipe)])
    expect(Object.fromEntries(scores)).toEqual(Object.fromEntries(expected))
  })
}

async function follow(recipe: Recipe, hands: Hands) {
  if ('alone' in recipe) return recipe.alone(hands)
  if (recipe.wrong) {
    await recipe.wrong(hands)
    await submit(hands, 'Submit (1 of 3)', 'Incorrect! Try again!')
  }
  await recipe.right(hands)
  await (recipe.wrong ? submit(hands, 'Submit (2 of 3)', 'Correct answer!') : hands.press('Submit'))
}

async function submit({ page, press }: Hands, button: string, verdict: string) {
  await press(button)
  await expect(page.getByRole('dialog', { name: verdict })).toBeVisible()
  await press('OK')
}

function scoreOf(recipe: Recipe): number | null {
  if ('alone' in recipe) return recipe.score
  // Found at the second of three attempts, or not judged by the program.
  return recipe.wrong ? 0.67 : 0
}
