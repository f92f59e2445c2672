/*
 * Checks what differs when the server runs in the hosted role: what a parent's dashboard offers
 * and the request to verify an email address.
 */
import { expect, test } from './school'

// Applies to every test in the file, so tests for another role belong elsewhere.
test.use({ serverSettings: { SITE_ROLE: 'hosted' } })

test('a parent finds the report of the own children', async ({ page, signIn }) => {
  await signIn('parent1')
  const tiles = page.getByRole('navigation').getByRole('button')
  // The list form demands exactly one tile, which also lets the click below work without choosing.
  await expect(tiles).toHaveText(['Report'])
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
