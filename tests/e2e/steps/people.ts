/*
 * These steps cover an account from the list of users to the first login: importing people,
 * reading a passcode, entering it, choosing credentials and signing in.
 */
import type { Page } from '@playwright/test'
import { field, press } from './screen'

/** A button in the heading of a list of users; on a phone, an entry of its menu. */
export async function chooseAction(page: Page, name: string) {
  // At 768 pixels the button itself is pressed, at 767 the menu is opened. Without a fixed
  // viewport the width counts as 0, which takes the way through the menu.
  if ((page.viewportSize()?.width ?? 0) >= 768) return press(page, name)
  await press(page, 'Actions')
  await page.getByRole('menuitem', { name }).click()
}

export async function importFile(page: Page, content: string) {
  // The wait for the file chooser starts before the press that opens it, otherwise the event could
  // be missed.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), chooseAction(page, 'Import Users')])
  await chooser.setFiles({ name: 'people.csv', mimeType: 'text/csv', buffer: Buffer.from(content) })
}

/** Opens somebody of a list of users who has no account yet. */
export async function readPasscode(page: Page, name: string): Promise<string> {
  await page.getByRole('button', { name }).click()
  const shown = await page.getByRole('definition').filter({ hasText: 'Copy To Clipboard' }).innerText()
  // The first run of eight word characters is taken, so the passcode has to stand before "Copy To
  // Clipboard", in which "Clipboar" would match as well. Without a match the answer is empty.
  return /\w{8}/.exec(shown)?.[0] ?? ''
}

export async function enterPasscode(page: Page, passcode: string) {
  await press(page, 'New User')
  await field(page, 'Passcode').fill(passcode)
  await press(page, 'Validate')
}

export async function setCredentials(page: Page, username: string, password: string) {
  await field(page, 'Set User Name').fill(username)
  for (const label of ['Set Password', 'Repeat Password']) await field(page, label).fill(password)
  await press(page, 'Save')
}

export async function logIn(page: Page, username: string, password: string) {
  await field(page, 'User Name').fill(username)
  await field(page, 'Password').fill(password)
  await press(page, 'Login')
}
