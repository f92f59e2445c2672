/*
 * Prepares data folders for servers under test and signs people in on their pages.
 * `writeSchoolFile` and `command` work on the folder from outside the browser, while
 * `signInFromCard`, `signInAs` and `updateProduct` go through the screens. The example file and
 * the server's script are found by relative paths, so the tests have to run from the root of the
 * repository. `writeNextVersion` copies an existing package and therefore needs the `demo-package`
 * command to have run first.
 */
import { execFile } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { cp, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { expect, type Page } from '@playwright/test'
import type { CourseJson } from '@records/content/product'
import { logIn } from '../steps/people'

export const SERVER = 'node dist/server/main.js'

/**
 * The fields below the spread replace those of the example, so the tests can rely on these values.
 */
export const school = {
  ...JSON.parse(readFileSync('examples/school.json', 'utf8')),
  siteKey: 'the key of the sunrise school',
  partnerInfo: { app_key: 'partner-key', app_token: 'partner-token', is_active: true },
}

export const writeSchoolFile = (dataFolder: string) =>
  writeFile(join(dataFolder, 'school.json'), JSON.stringify(school))

/** Runs one of the server's commands, and answers what it printed. */
export async function command(settings: Record<string, string>, ...words: string[]): Promise<string> {
  // `settings` come last and win over the environment. A command that exits with an error rejects,
  // which fails the test that called it.
  const env = { ...process.env, ...settings }
  return (await promisify(execFile)(process.execPath, ['dist/server/main.js', ...words], { env })).stdout
}

export const packageIn = (dataFolder: string) => join(dataFolder, 'products', 'first-steps-in-english-1.0')

/** Beside the demo's package, its version 2.0: the first course is gone, with its assets. */
export async function writeNextVersion(dataFolder: string): Promise<void> {
  const folder = join(dataFolder, 'products', 'next')
  await cp(packageIn(dataFolder), folder, { recursive: true })
  // Rewrites one JSON file of the copy and returns the new text, which the assets below are
  // checked against.
  async function change<Text>(name: string, changed: (text: Text) => Text) {
    const text = JSON.stringify(changed(JSON.parse(await readFile(join(folder, name), 'utf8'))))
    await writeFile(join(folder, name), text)
    return text
  }
  await change<object>('product.json', (product) => ({ ...product, productVersion: '2.0' }))
  // `shift` takes the first course out of the tree in place, and the comma then hands back the
  // tree itself, not the removed course.
  const course = await change<CourseJson>('course.json', (tree) => (tree.data[0]?.data?.shift(), tree))
  // An asset stays if its id still occurs in the shortened course, so this has to follow the
  // change above.
  await change<{ asset_uid: string }[]>('assets.json', (all) =>
    all.filter(({ asset_uid }) => course.includes(asset_uid)),
  )
}

export async function signInAs(page: Page, username: string, password: string): Promise<void> {
  await logIn(page, username, password)
  await page.waitForURL('**/#/dashboard')
}

/** Reads the finished card, and signs in with what it shows. */
export async function signInFromCard(page: Page): Promise<string> {
  const card = page.getByText('Your credentials')
  // The card counts as finished once a password stands at its end. It is read before `GOT IT` puts
  // the card away.
  await expect(card).toHaveText(/Username : hode@sunrise and Password : \S+\s*$/, { timeout: 60_000 })
  const password = await card.locator('code').last().innerText()
  await page.getByRole('button', { name: 'GOT IT' }).click()
  await signInAs(page, 'hode@sunrise', password)
  return password
}

/**
 * Returns right after the last click, without waiting for a result, so that callers can expect
 * success, refusal or progress.
 */
export async function updateProduct(
  page: Page,
  source: 'Local' | 'Live',
  name = 'First Steps in English',
): Promise<void> {
  await page.getByRole('button', { name: `Product Update: ${name}` }).click()
  await page.getByRole('radio', { name: source }).click()
  await page.getByRole('button', { name: 'Go', exact: true }).click()
}
