/*
 * Drives the office screens for roles and permissions, signed in as the in-charge. One test takes
 * a role through two failed saves to a stored record; the other creates and renames a permission,
 * then opens a built-in one whose title cannot be edited. The titles they store carry the
 * project's name, so they differ from one browser project to the next.
 */
import { accessibilityFaults } from '../accessibility'
import { expect, test } from '../school'
import { field, openRow, press, sees } from '../steps/screen'

test('a role is made, a refused title keeps what was typed, and a reload leads back to the list', async ({
  page,
  signIn,
}, { project }) => {
  const title = `Librarian ${project.name}`
  await signIn('incharge')
  await page.goto('/#/roles')
  await page.getByRole('link', { name: 'Create Role' }).click()
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Please review fields again.')).toBeVisible()

  await page.getByLabel('Role name').fill('trainer')
  await page.getByRole('combobox', { name: 'Permissions' }).fill('libr')
  await page.getByRole('option', { name: 'library' }).click()
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Could not save the role')).toBeVisible()

  // Only the name is typed again, so the 'library' read from the opened role shows that the
  // refused save kept the chosen permission.
  await page.getByLabel('Role name').fill(title)
  await page.getByRole('button', { name: 'Save' }).click()
  await page.getByRole('button', { name: title }).click()
  await expect(page.getByRole('definition').nth(1)).toHaveText('library')
  expect(await accessibilityFaults(page, 'main')).toEqual([])

  await page.reload()
  await expect(page.getByRole('heading', { name: 'Roles' })).toBeVisible()
})

test('a permission is made and renamed, and a built-in one keeps its title', async ({ page, signIn }, { project }) => {
  const title = `reading ${project.name}`
  await signIn('incharge')
  await page.goto('/#/permissions')
  await page.getByRole('link', { name: 'Create Permission' }).click()
  await field(page, 'Title').fill('reading')
  await press(page, 'Save')
  await openRow(page, 'reading')
  await press(page, 'Update Permission')
  await field(page, 'Title').fill(title)
  await press(page, 'Save')
  await openRow(page, title)
  await expect(page.getByRole('definition').first()).toHaveText(title)

  await press(page, 'Close')
  await openRow(page, 'library')
  await press(page, 'Update Permission')
  await sees(page, 'This permission is built in and keeps its title.')
  // toBeHidden also passes while a screen is still loading, so the notice above has to be seen
  // first.
  await expect(page.getByRole('button', { name: 'Save' })).toBeHidden()
})
