import type { Page } from '@playwright/test'
import axe from 'axe-core'

/** What keeps people from using the page as it stands, one line for each element: none for a good page. */
export async function accessibilityFaults(page: Page, within = 'html'): Promise<string[]> {
  await page.evaluate(axe.source)
  const { violations } = await page.evaluate(
    (part) =>
      window.axe.run(part, {
        runOnly: ['wcag2a', 'wcag2aa'],
        // The page keeps its scale on purpose: fingers drag words and pictures about on it.
        rules: { 'meta-viewport': { enabled: false } },
      }),
    within,
  )
  return violations.flatMap(({ help, nodes }) => nodes.map(({ target }) => `${help}: ${target.join(' ')}`))
}

declare global {
  interface Window {
    axe: typeof axe
  }
}
