import type { Page } from '@playwright/test'
import { accessibilityFaults } from '../accessibility'
import { expect, test as inSchool } from '../school'
import { signedInCalls } from '../site-calls'
import { startSiteServer } from '../site-server'

/** The in-charge's look at the records, past the application. */
async function openOffice(server: string) {
  const calls = await signedInCalls(server, 'incharge')
  const find = async (service: string, query: object) => (await calls.call('find', service, query)).data
  const person = async (firstname: string) => (await find('user-profile', { name: { firstname } }))[0]
  return { ...calls, find, person }
}

/** These tests rebuild the school, so each has one of its own: on the hosted server, which also has parents. */
export const test = inSchool.extend<{ office: Awaited<ReturnType<typeof openOffice>> }>({
  baseURL: [
    // oxlint-disable-next-line no-empty-pattern -- how a fixture says that it needs no other
    async ({}, use) => {
      const { address, stop } = await startSiteServer('node dist/server/main.js', { SITE_ROLE: 'hosted' })
      await use(address)
      await stop()
    },
    { scope: 'test', timeout: 120_000 },
  ],

  async office({ baseURL }, use) {
    const office = await openOffice(String(baseURL))
    await use(office)
    office.close()
  },
})

export const isAccessible = async (page: Page) => expect(await accessibilityFaults(page, 'main')).toEqual([])
