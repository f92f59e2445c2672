/*
 * These steps lead a teacher through the evaluation lists and let her play, rate and save an
 * answer.
 */
import type { Page } from '@playwright/test'
import { choose } from './screen'

export const row = (page: Page, name: string) => page.getByRole('listitem').getByRole('button', { name })

/**
 * The address is built from the page's present one, so the page must already be on the site. Rows
 * are pressed in the order given, from the outer list inwards.
 */
export async function goTo(page: Page, ...rows: string[]) {
  await page.goto(new URL('/#/evaluateTask', page.url()).href)
  for (const name of rows) await row(page, name).click()
}

export const rate = (page: Page, of: string, label: string) => choose(page, `Rating of ${of}`, label)

/** Presses a button, and answers the id of the upload that is then heard. */
export async function hear(page: Page, button: string) {
  await page.evaluate(() => document.querySelectorAll('audio').forEach((sound) => sound.pause()))
  // Both waits start before the press, or a quick sound could be missed. `playing` does not
  // bubble, hence the capturing listener.
  const heard = page.evaluate(() => new Promise((resolve) => document.addEventListener('playing', resolve, true)))
  const asked = page.waitForRequest('**/userUploadedData/*')
  await page.getByRole('button', { name: button, exact: true }).click()
  await heard
  return (await asked).url().split('/').pop()
}

export const save = (page: Page) => page.getByRole('button', { name: 'Save' }).click()
