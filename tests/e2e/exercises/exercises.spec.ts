/*
 * Plays each family's exercises in the browser with the steps of their recipes, then compares the
 * scores on record with those the recipes lead to. One test is made per family, and the same hands
 * serve for playing and for the review. The list of writes is begun before play starts, because
 * the end of the test compares it with a copy taken once playing is over. Records must be complete
 * before the reviews are opened, since each review starts from a recorded outcome.
 */
import type { Locator } from '@playwright/test'
import { accessibilityFaults } from '../accessibility'
import { expect, test } from '../play'
import { handsOf, type Hands } from './hands'
import type { Recipe } from './recipe'
import { openReview, writesOf } from './review'
import { assets, families, follow } from './walk'

test('every demo asset has a recipe', () => {
  const named = families.flatMap(({ recipes }) => Object.keys(recipes))
  // Both lists are sorted, so order does not matter, but a name that two families share would
  // appear twice and fail.
  expect(named.sort()).toEqual(assets.map(({ asset_name }) => asset_name).sort())
})

for (const { family, exercises } of families) {
  test(`${family}: every exercise is played, judged, put on record and reviewed`, async ({
    page,
    hasTouch,
    play,
    records,
  }) => {
    test.setTimeout(180_000)
    const hands = handsOf(page, hasTouch)
    // The question may still be on its way out after Yes, so `noWaitAfter` lets the interrupted
    // step go on without waiting for it to vanish.
    await page.addLocatorHandler(page.getByText('Do you want to skip'), () => hands.press('Yes'), { noWaitAfter: true })
    const writes = writesOf(page)
    await play(exercises)

    for (const [place, { asset_name, recipe }] of exercises.entries()) {
      await test.step(asset_name, async () => {
        // Places count from 0 and pages from 1. The character after the number keeps "Page 1" from
        // matching "Page 10".
        await expect(page.getByText(new RegExp(`Page ${place + 1}[. ]`))).toBeVisible()
        expect.soft(await accessibilityFaults(page, 'main'), asset_name).toEqual([])
        await follow(recipe, hands)
        await hands.press(place < exercises.length - 1 ? 'Next' : 'Finish')
      })
    }

    await expect(async () => {
      // Only a look at the page answers the question about stars that Finish may ask.
      await expect(page.getByText('Do you want to skip')).toBeHidden()
      expect(await records()).toHaveLength(exercises.length)
    }).toPass({ timeout: 15_000 })
    const written = await records()
    const scores = written.map(({ context, outcome }) => [context.assetId, outcome.genericScore])
    const expected = exercises.map(({ asset_uid, recipe }) => [asset_uid, scoreOf(recipe)])
    // Keyed by asset, so the order in which records arrive does not matter.
    expect(Object.fromEntries(scores)).toEqual(Object.fromEntries(expected))

    // A copy, because `writes` goes on growing while the reviews are open.
    const writesOfPlaying = [...writes]
    expect(writesOfPlaying).toContain('"create","user-logs"')
    for (const { recipe, ...asset } of exercises) {
      const outcome = written.find(({ context }) => context.assetId === asset.asset_uid)?.outcome
      if (!outcome?.userAnswer) continue
      await test.step(`${asset.asset_name}, in the review`, async () => {
        await page.goto('/#/dashboard')
        await expectReview(await openReview(page, asset, outcome), recipe, hands)
        await hands.press('Close')
        await page.waitForURL('**/#/dashboard')
      })
    }
    // Opening and closing reviews must not have written anything.
    expect(writes).toEqual(writesOfPlaying)
  })
}

async function expectReview(panel: Locator, recipe: Recipe, { page, main }: Hands) {
  await expect(main.locator('.exercise').first()).toBeVisible()
  await expect(main.locator('input:read-write, select:enabled, [aria-checked]:enabled')).toHaveCount(0)
  await expect(page.getByRole('button', { name: /^(Submit|Record$)/ })).toHaveCount(0)
  if (recipe.isUnlisted) return expect(panel.getByRole('listitem')).toHaveCount(0)
  await expect(panel.getByRole('listitem').first()).toBeVisible()
  // Only a recipe with a wrong try leaves two attempts to compare.
  if ('alone' in recipe || !recipe.wrong) return
  const marks = (attempt: number, name: string) =>
    panel.getByRole('list', { name: `Attempt : ${attempt}` }).getByRole('img', { name })
  await expect(marks(1, 'Wrong')).not.toHaveCount(0)
  await expect(marks(2, 'Right')).not.toHaveCount(0)
  await expect(marks(2, 'Wrong')).toHaveCount(0)
}

function scoreOf(recipe: Recipe): number | null {
  // Compared with undefined, because null is a score that a recipe may ask for.
  if (recipe.score !== undefined) return recipe.score
  // Found at the second of three attempts, or waiting for stars.
  return 'wrong' in recipe ? 0.67 : 0
}
