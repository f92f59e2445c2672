/*
 * The basic steps on which the other step files build: they find controls by role or label and act
 * on them as a user would.
 */
import { expect, type Page } from '@playwright/test'

/**
 * The buttons are pressed one after the other, and each press waits until its button is there, so
 * one call can walk through several dialogs.
 */
export async function press(page: Page, ...names: string[]) {
  for (const name of names) await page.getByRole('button', { name, exact: true }).click()
}
/** A row of a list says more than its title. */
export const openRow = (page: Page, title: string) => page.getByRole('button', { name: title }).click()
export const field = (page: Page, label: string) => page.getByLabel(label, { exact: true })
export const sees = (page: Page, words: string) => expect(page.getByText(words).first()).toBeVisible()

export async function choose(page: Page, label: string, ...options: string[]) {
  await page.getByRole('combobox', { name: label }).click()
  // A list that takes several options stays open after a choice and needs Escape; one that takes a
  // single option is expected to close by itself.
  const staysOpen = (await page.getByRole('listbox').getAttribute('aria-multiselectable')) === 'true'
  for (const name of options) await page.getByRole('option', { name, exact: true }).click()
  if (staysOpen) await page.keyboard.press('Escape')
  await expect(page.getByRole('listbox')).toBeHidden()
}
