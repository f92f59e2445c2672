/*
 * Times three lists that lead into one another, each from the action that opens it until its first
 * row is visible. The slowest of them has to stay below a second.
 */
import { found } from './results'
import { expect, test } from './year/year'

test('The slowest of the three lists of waiting work behind a year of records', async ({ page, signIn }) => {
  await signIn('teacher1')
  // From a quiet screen: the dashboard's charts would be timed too.
  await page.goto('/#/view-profile')
  // Going to another hash keeps the document; the reload starts it afresh and waits until the
  // network is quiet.
  await page.reload({ waitUntil: 'networkidle' })
  const firstRow = page.getByRole('region', { name: 'Evaluate Assignments' }).getByRole('listitem').first()
  const times = []
  let open = (): Promise<unknown> => page.goto('/#/evaluateTask')
  for (const list of ['evaluateTask', 'evaluateTaskAssets', 'evaluateTaskAssetsLearner']) {
    const start = performance.now()
    await open()
    // The address is awaited first, because the row just clicked in the list before would also
    // match `firstRow`.
    await page.waitForURL(`**/#/${list}`)
    await firstRow.waitFor()
    times.push(Math.round(performance.now() - start))
    // From the second list on, opening means clicking the first row of the current one.
    open = () => firstRow.click()
  }
  found(`${Math.max(...times)} ms (${times.join(', ')})`)
  expect(Math.max(...times)).toBeLessThan(1000)
})
