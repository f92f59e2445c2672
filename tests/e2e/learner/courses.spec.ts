/*
 * Drives a real browser through the course and library screens of a school. A trainer changes a
 * default, opens a lesson of the second product and climbs back one level at a time; a learner
 * picks a product in the library, opens a shelf and returns to the dashboard. Each press names a
 * button on the screen that the press before it opened, so the order of names is the path itself.
 * Headings, list items and the address tell how far the way has come.
 */
import { accessibilityFaults } from '../accessibility'
import { handsOf } from '../exercises/hands'
import { expect, test } from '../school'

test('a lesson of the second product is played, and the way back leads through the same product', async ({
  page,
  signIn,
  hasTouch,
}) => {
  const { press } = handsOf(page, hasTouch)
  const heading = page.getByRole('heading', { level: 1 })
  await signIn('trainer1')
  await press('Course', 'Set Defaults')
  // The click puts the focus in the field, and the key then goes to it. The 2 comes back in the
  // lesson as "Submit (1 of 2)".
  await page.getByLabel('Allow Attempts').click()
  await page.keyboard.press('2')
  await press('Save', 'Listen and Speak', 'Good ears', 'Messages')
  expect(await accessibilityFaults(page)).toEqual([])
  await press('On the telephone')

  await expect(page.getByText('Page 1 of 2')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Submit (1 of 2)' })).toBeVisible()
  await expect(page.getByText('Good ears | Messages | On the telephone')).toBeAttached()
  await press('Go To', '2')
  await expect(page.getByText('Page 2 of 2')).toBeVisible()
  await press('Prev')
  await expect(page.getByText('Page 1 of 2')).toBeVisible()

  await press('Close')
  await expect(heading).toHaveText('Good ears | Messages')
  await press('Back')
  await expect(heading).toHaveText('Good ears')
  // With an array, the items must contain these texts in this order, but further items may stand
  // between them.
  await expect(page.getByRole('listitem')).toContainText(['Sounds', 'Messages'])
  await press('Back')
  await expect(heading).toHaveText('Products')
})

test('the library shows the shelves and the covers of the product chosen', async ({ page, signIn, hasTouch }) => {
  const { press } = handsOf(page, hasTouch)
  await signIn('learner2')
  await press('Library')
  await page.getByRole('combobox', { name: 'Select Product' }).click()
  await page.getByRole('option', { name: 'Listen and Speak' }).click()
  await press('To read aloud')
  const cover = page.getByRole('button', { name: 'The night train' }).locator('img').first()
  await expect(cover).toHaveAttribute('src', /locomotive/)
  await expect(page.getByRole('combobox')).toBeHidden()

  await press('Back')
  await expect(page.getByRole('listitem')).toContainText(['To read aloud'])
  await press('Back')
  await page.waitForURL('**/#/dashboard')
})
