import { expect, type Page } from '@playwright/test'
import type { Hands } from '../exercises/hands'
import { signInAs } from '../set-up/new-school'
import { changeNode } from '../steps/classes'
import { enterPasscode, setCredentials } from '../steps/people'
import { choose, field, openRow, press, sees } from '../steps/screen'

export const PASSWORD = 'mango 5'
export const COMMENT = 'Clear and friendly.'

/** From wherever one is to the dashboard, and on through the menu. */
export async function goTo(page: Page, ...tiles: string[]) {
  await page.goto('/#/dashboard')
  await press(page, ...tiles)
}

export async function addTwoUnder(page: Page, node: string, action: string, enumeration: string) {
  await changeNode(page, node, action)
  await choose(page, 'Enumeration', enumeration)
  await field(page, 'No. Of Iteration').fill('2')
  await press(page, 'Save')
}

/** Gives the product to these classes, or takes it from those that have it. */
export async function toggleProduct(page: Page, ...classes: string[]) {
  await goTo(page, 'School', 'Configure', 'Assign Product To Class', 'First Steps in English', 'Edit')
  await choose(page, 'Classes Assigned', ...classes)
  await press(page, 'Save')
  await sees(page, 'Assigned Classes are saved.')
}

export async function comeInByPasscode(page: Page, passcode: string, username: string) {
  await page.goto('/')
  await enterPasscode(page, passcode)
  await setCredentials(page, username, PASSWORD)
  await signInAs(page, username, PASSWORD)
}

/** A day that is still to come, whenever the test runs. */
export async function endNextMonth(page: Page) {
  await openRow(page, 'End Date')
  await press(page, 'Next month')
  const day = page.getByRole('button', { name: /^28 / })
  await expect(page.locator('.q-date__today')).toBeHidden()
  await day.click()
}

/** Saves the task whose exercises are chosen, with its last one for the teacher to hear, and gives it to all of I-A. */
export async function giveToClass({ page, press }: Hands, title: string) {
  await page.getByLabel('Task Name').fill(title)
  await press('Next')
  await page.getByLabel('Evaluate').last().check()
  await press('Save', 'YES')
  await field(page, 'Name *').fill(title)
  await endNextMonth(page)
  await press('A', 'All', 'Save', 'Ok')
  await expect(page.getByRole('button', { name: title })).toContainText('Learners: 2')
}

export async function finishAssignment({ page, press }: Hands, summary: string) {
  await press('Finish', 'Thumbs 4', 'submit')
  await sees(page, summary)
  await press('Close')
}

/** Isha's attempt gets these ratings and a comment, and then nothing of the assignment waits any more. */
export async function evaluate(page: Page, assignment: string, exercise: string, ratings: Record<string, string>) {
  await goTo(page, 'Evaluate')
  for (const row of [assignment, exercise, 'Isha Rao']) await openRow(page, row)
  for (const [item, rating] of Object.entries(ratings)) await choose(page, `Rating of ${item}`, rating)
  await field(page, 'Comment').fill(COMMENT)
  await press(page, 'Save')
  await sees(page, 'No assignments pending for evaluation')
}

export async function openReport(page: Page, assignment: string) {
  await goTo(page, 'Report', 'Assignment Report')
  await openRow(page, assignment)
}

/** The tiles of a freshly opened dashboard, as they read. */
export async function expectFigures(page: Page, ...figures: string[]) {
  await page.goto('/#/dashboard')
  await page.reload()
  for (const figure of figures) {
    await expect(page.getByRole('list', { name: 'Statistics' })).toContainText(
      new RegExp(figure.replaceAll(' ', '\\s*')),
    )
  }
}
