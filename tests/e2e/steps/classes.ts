/*
 * These steps drive the screens for the class hierarchy and the closing of a term, each by the
 * labels that a user sees.
 */
import type { Page } from '@playwright/test'
import { choose, field, press, sees } from './screen'

export async function openEditor(page: Page) {
  await page.goto('/#/schoolManagment')
  await press(page, 'Edit Class Hierarchy', 'Confirm')
}

export async function changeNode(page: Page, node: string, action: string) {
  await press(page, `Change ${node}`)
  await page.getByRole('radio', { name: action }).click()
  await press(page, 'OK')
}

export async function takeTermStep(page: Page, step: string) {
  await page.goto('/#/hDashboard')
  await press(page, 'School', 'Term Closing', step)
}

export async function moveAll(page: Page, from: string, to: string) {
  await choose(page, 'From:', from)
  await field(page, 'Select All').check()
  await choose(page, 'Move to:', to)
  await press(page, 'move', 'yes')
  // The empty list is the sign that the move has gone through, so a caller can go on at once. It
  // also means that nobody may be left behind in `from`.
  await sees(page, 'No learner found in this class')
}
