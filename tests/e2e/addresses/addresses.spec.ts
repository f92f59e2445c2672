/*
 * Walks a stranger and six kinds of people through the application's addresses, each in a single
 * page, and collects what is wrong on every screen. The list is compared only at the end, so one
 * bad address does not hide those after it.
 */
import { expect, test as base } from '../school'
import { allAddresses, faultsOfScreen, watchPage } from './look'

// Parents and the administrator exist only on the hosted server.
const hosted = base.extend({ serverSettings: [{ SITE_ROLE: 'hosted' }, { scope: 'worker' }] })
const people = [
  [base, undefined],
  [base, 'learner9'],
  [base, 'trainer2'],
  [base, 'staff1'],
  [base, 'incharge'],
  [hosted, 'parent1'],
  [hosted, 'admin'],
] as const

for (const [test, name] of people) {
  test(`every address shows ${name ?? 'a stranger'} a screen, or a way back`, async ({ page, signIn }) => {
    test.setTimeout(5 * 60_000)
    const { errors, settled } = watchPage(page)
    await page.goto('/')
    await page.getByLabel('User Name').waitFor()
    const seen = new Set<string>()
    const faults: string[] = []

    for (const address of await allAddresses(page)) {
      // The login screen, which some addresses lead to, ends the session.
      if (name && !(await page.evaluate(() => localStorage.getItem('user_role')))) await signIn(name)
      await page.evaluate((path) => (location.hash = path), address)
      await settled()
      // Several addresses can end at one URL; the accessibility check runs only on the first
      // arrival there.
      const found = await faultsOfScreen(page, { isNew: !seen.has(page.url()) })
      seen.add(page.url())
      // `splice(0)` empties the shared list, so each error is reported under the address during
      // which it came.
      faults.push(...[...found, ...errors.splice(0)].map((fault) => `${address}: ${fault}`))
    }
    expect(faults).toEqual([])
  })
}
