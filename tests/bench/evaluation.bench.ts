import { found } from './results'
import { expect, test } from './year/year'

test('The slowest of the three lists of waiting work behind a year of records', async ({ page, signIn }) => {
  await signIn('teacher1')
  const firstRow = page.getByRole('main').getByRole('listitem').first()
  const times = []
  let open = () => page.getByRole('button', { name: 'Evaluate', exact: true }).click()
  for (const list of ['evaluateTask', 'evaluateTaskAssets', 'evaluateTaskAssetsLearner']) {
    const start = performance.now()
    await open()
    await page.waitForURL(`**/#/${list}`)
    await firstRow.waitFor()
    times.push(Math.round(performance.now() - start))
    open = () => firstRow.click()
  }
  found(`${Math.max(...times)} ms (${times.join(', ')})`)
  expect(Math.max(...times)).toBeLessThan(1000)
})
