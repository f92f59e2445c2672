import type { Route } from '@playwright/test'
import { expect, test } from '../school'
import { press, sees } from '../steps/screen'

test('whoever waits for a screen sees that it is coming, and may go elsewhere, or back', async ({ page, signIn }) => {
  await signIn('trainer1')
  const loader = page.locator('#loader')
  const waiting: Route[] = []
  let isCut = false
  await page.route(/EvaluateTask/, (route) => (isCut ? route.abort() : waiting.push(route)))
  await press(page, 'Evaluate')
  await expect(loader).toBeVisible()
  await press(page, 'Users')
  await page.waitForURL('**/#/userslist')
  await expect(loader).toBeHidden()

  await press(page, 'Dashboard', 'Evaluate')
  await expect(loader).toBeVisible()
  await page.goBack()
  await page.waitForURL('**/#/userslist')
  await expect(loader).toBeHidden()

  await press(page, 'Dashboard', 'Evaluate')
  await expect(loader).toBeVisible()
  isCut = true
  for (const route of waiting) await route.abort()
  await sees(page, 'Could not open the page')
  await expect(loader).toBeHidden()
})
