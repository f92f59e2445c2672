import { test as base, type Page } from '@playwright/test'
import { startSiteServer } from './site-server'

export { expect } from '@playwright/test'

interface Person {
  /** Opens the application as "learner1", "trainer1", "incharge" ... of the demo school. */
  signIn: (name: string, where?: Page) => Promise<void>
}

interface School {
  /** Settings of the site server, as in docs/server.md; other settings mean another server. */
  serverSettings: Record<string, string>
  /** A site server with a fresh demo school, which the tests of one worker share. */
  site: Awaited<ReturnType<typeof startSiteServer>>
  /** Its address. */
  server: string
}

export const test = base.extend<Person, School>({
  serverSettings: [{}, { scope: 'worker', option: true }],

  site: [
    async ({ serverSettings }, use) => {
      const site = await startSiteServer('node dist/server/main.js', serverSettings)
      await use(site)
      await site.stop()
    },
    { scope: 'worker', timeout: 120_000 },
  ],
  server: [({ site }, use) => use(site.address), { scope: 'worker' }],

  baseURL: ({ server }, use) => use(server),

  signIn: ({ page }, use) => use((name, where = page) => signInAt(where, name)),
})

export async function signInAt(page: Page, name: string) {
  await page.goto('/')
  await page.getByLabel('User Name').fill(`${name}@green`)
  await page.getByLabel('Password').fill('green-1234')
  await page.getByRole('button', { name: 'Login' }).click()
  await page.waitForURL('**/#/dashboard')
}
