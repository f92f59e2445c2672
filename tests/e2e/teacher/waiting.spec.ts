/*
 * Holds back a script, an answer or a piece of a film, and checks what somebody can do meanwhile.
 * Each test stops the traffic at a chosen point, leaves the screen, and then lets the traffic go
 * on or fail. What arrives late must not pull the person away from where they have gone.
 */
import type { Route } from '@playwright/test'
import { lineOf } from '../line'
import { openScreen } from '../open-screen'
import { expect, test } from '../school'
import { choose, field, openRow, press, sees } from '../steps/screen'

test('whoever waits for a screen sees that it is coming, and may go elsewhere, or back', async ({ page, signIn }) => {
  await signIn('trainer1')
  const loader = page.locator('#loader')
  const waiting: Route[] = []
  let isCut = false
  // A route that is neither continued nor aborted leaves its request open, and with it the loader.
  // The routes are kept so that they can be ended later.
  await page.route(/EvaluateTask/, (route) => (isCut ? route.abort() : waiting.push(route)))
  await press(page, 'Evaluate')
  await expect(loader).toBeVisible()
  await press(page, 'Users')
  await page.waitForURL('**/#/userslist')
  await expect(loader).toBeHidden()

  await press(page, 'Dashboard', 'Evaluate')
  await expect(loader).toBeVisible()
  // The address does not change until the screen has come, so one step back from the dashboard
  // leads to the users.
  await page.goBack()
  await page.waitForURL('**/#/userslist')
  await expect(loader).toBeHidden()

  await press(page, 'Dashboard', 'Evaluate')
  await expect(loader).toBeVisible()
  // Set before the waiting requests are ended, so that those sent in their place fail too and are
  // not held again.
  isCut = true
  for (const route of waiting) await route.abort()
  // Before that, it is asked for again for ten seconds.
  await expect(page.getByText('Could not open the page').first()).toBeVisible({ timeout: 30_000 })
  await expect(loader).toBeHidden()

  // The way there leads back to where she is.
  await openScreen(page, 'addrole', {})
  await sees(page, 'That page is not for your role.')
  await expect(loader).toBeHidden()
})

test('an exam does not begin for a learner who has gone back while it was being fetched', async ({ page, signIn }) => {
  const line = await lineOf(page)
  await signIn('learner1')
  await press(page, 'Assignment')
  // By then the list has come.
  await sees(page, 'English test')
  line.held = /"find","get-assignment-by-status"/
  await openRow(page, 'English test')
  const loader = page.locator('#loader')
  await expect(loader).toBeVisible()
  await page.goBack()
  await page.waitForURL('**/#/dashboard')
  // The answer comes only after she has left, and must not open the exam over the dashboard.
  line.release()
  await expect(loader).toBeHidden()
  await expect(page).toHaveURL(/#\/dashboard$/)
})

test('whoever goes back while a film is being sent can work on, and learns that it has arrived', async ({
  page,
  signIn,
}) => {
  const line = await lineOf(page)
  await signIn('trainer1')
  await press(page, 'Task', 'Add New Task')
  await choose(page, 'Task Type', 'Multi-Media')
  await field(page, 'Task Name *').fill('Sunflower')
  await page.getByRole('textbox', { name: 'Instruction' }).fill('Watch the seed grow.')
  await choose(page, 'Media Type', 'Video')
  await page.locator('input[type=file]').setInputFiles('server/demo/media/video/from-seed-to-sunflower.mp4')
  // The first piece, from 0, gets through and the later ones wait, so the upload stands still at
  // 45 %.
  line.held = /"uploads".*"from":[1-9]/
  await press(page, 'Save')
  await sees(page, '45 % sent')
  await page.goBack()
  await sees(page, 'Still under way: 45 % sent')
  await press(page, 'Dashboard')
  const chart = page.getByRole('img', { name: 'Minutes of work' })
  // Brought into sight and drawn while the film is still on its way, which shows that other
  // screens keep working.
  await chart.scrollIntoViewIfNeeded()
  await expect(chart.locator('svg')).toBeVisible()
  await press(page, 'Evaluate')
  await page.waitForURL('**/#/evaluateTask')
  // The rest of the film goes out while another screen is open, and the message has to reach her
  // there.
  line.release()
  await sees(page, 'Task "Sunflower" has been saved.')
  await expect(page.getByText('Still under way')).toBeHidden()
})
