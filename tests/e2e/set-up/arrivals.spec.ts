/*
 * Starts a hosted server with a school and leads one page through a list of sign-in links,
 * checking whom each link signs in. A partner's link is proved by the key and token in
 * `school.partnerInfo`, an `in/` link by an access token taken from the admin's session. The page
 * then looks into its own history for traces of the links, and finally the term is stopped, which
 * turns the admin away but still lets the in-charge in.
 */
import { expect, test } from '@playwright/test'
import { signedInCalls } from '../site-calls'
import { startSiteServer } from '../site-server'
import { command, school, SERVER, writeSchoolFile } from './new-school'

test.skip(({ isMobile }) => isMobile, 'It starts a server of its own')

let server: Awaited<ReturnType<typeof startSiteServer>> | undefined
test.afterEach(() => server?.stop())

test('links from other sites sign in the person whom they prove, and nobody else', async ({ page }) => {
  test.slow()
  let password: string | undefined
  const { address } = (server = await startSiteServer(SERVER, { SITE_ROLE: 'hosted', DEMO: 'no' }, async (settings) => {
    await writeSchoolFile(settings.DATA_FOLDER)
    await command(settings, 'demo-package')
    await command(settings, 'found-school')
    // The password is the last word that the command prints.
    password = (await command(settings, 'new-password', 'admin@sunrise')).trim().split(' ').at(-1)
  }))
  const schoolId = school.customerInfo.customer_uuid
  const admin = await signedInCalls(address, 'admin@sunrise', password)

  // `changes` is spread last and so replaces single values of a valid link. The capitals in the
  // user name must not matter.
  const partnerLink = (changes = {}) =>
    `partnerlogin?${new URLSearchParams({ schoolId, ...school.partnerInfo, username: 'Hode@Sunrise', ...changes })}`
  // A link without a person has to be refused. The admin's token with the name of hode is such a
  // case, since it proves somebody else.
  const links: [link: string, person?: string][] = [
    [partnerLink(), 'School Incharge'],
    [partnerLink({ app_token: 'a guess' })],
    [partnerLink({ schoolId: 'another-school' })],
    [`in/${admin.accessToken}/hode@sunrise/${schoolId}`],
    [`in/${admin.accessToken}/admin%40sunrise/${schoolId}`, 'School Admin'],
  ]
  for (const [link, person] of links) {
    await page.goto(`${address}/#/${link}`)
    await page.waitForURL(person ? '**/#/dashboard' : /#\/(partnerlogin|thirdPartyLogin)$/)
    await expect(page.getByText(person ? `Welcome, ${person}` : 'You are not signed in')).toBeVisible()
    // The page keeps its storage from link to link, so the refusal right after the first link also
    // shows that the earlier session is gone.
    expect(await page.evaluate(() => localStorage.getItem('feathers-jwt') !== null), link).toBe(Boolean(person))
  }
  await expect(page.getByText('Sunrise Public School')).toBeVisible()
  // The browser's own list has every entry with its address, which `history` inside the page does
  // not reveal. It is read over the DevTools protocol, which needs Chromium.
  const history = await (await page.context().newCDPSession(page)).send('Page.getNavigationHistory')
  expect(history.entries.map(({ url }) => url).join(' ')).not.toMatch(/app_key|\/in\//)

  await page.goto(`${address}/#/sites`)
  await page
    .getByRole('row', { name: /Sunrise Public School Pune/ })
    .getByRole('button', { name: 'View' })
    .click()
  await expect(page.getByRole('dialog')).toContainText(schoolId)

  const [status] = (await admin.call('find', 'defs', { keyid: 'status' })).data
  // The other settings in `keydata` are copied along, so that only the readiness changes.
  await admin.call('patch', 'defs', status?.id, { keydata: { ...Object(status?.keydata), isSchoolReady: false } })
  admin.close()
  await page.goto(`${address}/#/in/${admin.accessToken}/admin@sunrise/${schoolId}`)
  await expect(page.getByRole('alert')).toContainText('Site term stopped')
  await page.goto(`${address}/#/${partnerLink()}`)
  await expect(page.getByText('Welcome, School Incharge')).toBeVisible()
})
