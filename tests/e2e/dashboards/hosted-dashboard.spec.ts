/*
 * Runs against a server whose SITE_ROLE is hosted and checks what a parent, a trainer and a
 * learner meet there. The roles are signed in through the page, except for the trainers who only
 * have to be online: they connect by calls alone.
 */
import { expect, test } from '../school'
import { signedInCalls } from '../site-calls'

test.use({ serverSettings: { SITE_ROLE: 'hosted' } })

test('a parent finds the report of the own children', async ({ page, signIn }) => {
  await signIn('parent1')
  const tiles = page.getByRole('navigation').getByRole('button')
  await expect(tiles).toHaveText(['Report'])
  // Clicking the whole list works only because it holds one tile; with two, Playwright would
  // refuse.
  await tiles.click()
  await page.getByRole('button', { name: 'Assignment Report' }).click()
  await expect(page).toHaveURL(/#\/assignmentReport$/)
})

test('the hosted server asks for an address that works', async ({ page, signIn }) => {
  await signIn('trainer1')
  await expect(page.getByText(/Kindly (verify|update) your email address/)).toBeVisible()
  await page.getByRole('button', { name: 'Verify Now' }).click()
  await expect(page).toHaveURL(/#\/view-profile$/)
})

test("a learner is shown those trainers online who teach the learner's class", async ({ page, server, signIn }) => {
  // Both are connected before the learner looks, so a list with one name shows that the other
  // trainer was left out.
  const trainers = [await signedInCalls(server, 'trainer1'), await signedInCalls(server, 'trainer2')]
  await signIn('learner1')
  await page.getByRole('button', { name: 'Trainer 2' }).click()
  await expect(page.getByRole('dialog', { name: 'Active Users' }).getByRole('listitem')).toHaveText([/Kavita Nair/])
  for (const { close } of trainers) close()
})
