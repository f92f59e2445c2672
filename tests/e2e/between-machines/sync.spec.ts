/*
 * Runs a school's own server and a hosted one side by side and checks what Sync Data carries
 * between them. In the first test homework and recordings go up, a rating is given there, and the
 * score comes down; each step needs the sync before it. The second test has no hosted server: it
 * checks how a failed run is reported, and how prepared logs of earlier days are shown. Servers
 * are put on `toStop` as soon as they run, so that they end with the test.
 */
import type { Page } from '@playwright/test'
import { openSiteServer } from '../../../server/access/site-server'
import { sql } from '../../../server/database/sql'
import { atTheBookshop } from '../../../server/demo/assets/recording/recording-at-the-bookshop'
import { greenValley } from '../../../server/demo/green-valley'
import { readSettings } from '../../../server/settings'
import { accessibilityFaults } from '../accessibility'
import { handsOf } from '../exercises/hands'
import { giveHomework } from '../homework'
import { expect, test } from '../school'
import { SERVER, signInAs } from '../set-up/new-school'
import { signedInCalls } from '../site-calls'
import { startSiteServer } from '../site-server'
import { goTo, hear, rate, save } from '../steps/evaluation'
import { startHostedTwin, writeDemoSchoolFile } from './hosted-twin'

test.skip(({ hasTouch }) => hasTouch, 'The width does not matter')

/**
 * Stop functions of the servers a test has started. The hook also runs after a failed test, and
 * `splice(0)` empties the list so that no server is stopped twice.
 */
const toStop: (() => Promise<unknown>)[] = []
test.afterEach(() => Promise.all(toStop.splice(0).map((stop) => stop())))

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click()

async function open(page: Page, address: string, name: string) {
  await page.goto(address)
  await signInAs(page, `${name}@green`, 'green-1234')
  return page
}

/**
 * Returns the logs that runs of the sync have left on this server. The connection is closed even
 * when the call fails.
 */
async function syncRecords(address: string) {
  const { call, close } = await signedInCalls(address, 'incharge')
  return (await call('find', 'user-logs', { verb: 'sync' }).finally(close)).data
}

test('a learner records at school, the trainer rates it on the hosted server, and the score comes back', async ({
  page,
  browser,
}) => {
  test.slow()
  // The hosted server comes first because the school's own server is started with its address.
  const hosted = await startHostedTwin()
  toStop.push(hosted.stop)
  const own = await startSiteServer(SERVER, { HOSTED_SERVER_URL: hosted.address }, ({ DATA_FOLDER }) =>
    writeDemoSchoolFile(DATA_FOLDER),
  )
  toStop.push(own.stop)

  const atSchool = await signedInCalls(own.address, 'trainer1')
  const data1 = { exersices: [atTheBookshop.asset_uid], evaluationExe: [atTheBookshop.asset_uid] }
  await giveHomework(atSchool, 'learner1', [atTheBookshop], { title: 'Ask for a book' }, { data1 })
  atSchool.close()
  const learner = handsOf(await open(page, own.address, 'learner1'), false)
  await press(page, 'Assignment')
  await press(page, 'Ask for a book')
  // Both rows need a recording before the answers are submitted: the trainer later listens to two.
  for (const row of [0, 1]) await learner.speak(row)
  await learner.press('Submit')
  for (const row of [0, 1]) await learner.main.getByRole('radiogroup').nth(row).getByRole('radio').last().click()
  await learner.press('Finish')

  const office = await open(await browser.newPage(), own.address, 'incharge')
  // Presses the button as the in-charge and waits for the end of the run. The reload takes the
  // message off the page, so that the next call waits for its own message and not for one left
  // over.
  async function sync() {
    await press(office, 'Sync Data')
    await expect(office.getByText('Sync completed')).toBeVisible({ timeout: 60_000 })
    await expect(office.getByText(/Last synced on:\s+\d\d-\w{3}-\d{4} \d\d:\d\d [AP]M/)).toBeVisible()
    await office.reload()
  }
  // The hosted twin starts without people, so trainer1 can sign in there only after this run has
  // brought the accounts, along with the homework and its answers.
  await sync()

  const trainer = await open(await browser.newPage(), hosted.address, 'trainer1')
  await goTo(trainer, 'Ask for a book', atTheBookshop.asset_name, 'Aarav')
  for (const answer of ['answer 1', 'answer 2']) {
    // `hear` gives the file name under which the recording was played. Both servers must return
    // the same bytes for it, which shows that the file itself has travelled and not just its
    // record.
    const recording = `/media/userUploadedData/${await hear(trainer, `Play ${answer}`)}`
    const [heard, spoken] = await Promise.all([hosted, own].map(({ address }) => page.request.get(address + recording)))
    expect(await heard?.body()).toEqual(await spoken?.body())
    await rate(trainer, answer, 'Good')
  }
  await save(trainer)
  await expect(trainer.getByText('Evaluation Complete')).toBeVisible()
  await trainer.close()

  // The rating exists on the hosted server alone until this run; only then can the school's report
  // show 0.8, or 80.
  await sync()
  await page.goto(`${own.address}/#/assignmentReport`)
  await press(page, /Ask for a book/)
  await expect(page.getByRole('button', { name: /Score: 0\.80?:\s+80/ })).toBeVisible()

  // With the score already down, another run has nothing to fetch: the record that is checked
  // counts one log sent up and leaves the other direction empty.
  await sync()
  expect((await syncRecords(own.address))[0]?.outcome).toEqual({ LocalToWeb: { 'user-logs': 1 }, WebToLocal: {} })
  await office.close()
})

/** Three days of March 2024; on the second of them the logs did not come down. */
async function addPastRuns(settings: Record<string, string>) {
  const { database, presence } = await openSiteServer(readSettings(settings))
  // The days are inserted out of order on purpose of the check below, which expects them sorted:
  // 04, 12, 21.
  for (const day of ['2024-03-21', '2024-03-04', '2024-03-12']) {
    const service = (serviceName: string) => [{ time: `${day}T14:07:09+05:30`, serviceName }]
    // Only the day that ends in 12 gets a failed service; the other two have empty error lists in
    // both directions.
    const error = { LocalToWeb: [], WebToLocal: day.endsWith('12') ? service('user-logs') : [] }
    const entry = { schoolName: 'Green', success: { LocalToWeb: service('users'), WebToLocal: [] }, error }
    // A stored line is Base64 of the day, the words " - info: " and the entry as JSON.
    const line = btoa(`${day} - info: ${JSON.stringify(entry)}`)
    await database.rows(sql`INSERT INTO sync_logs (site_uuid, day, line) VALUES (${greenValley.uuid}, ${day}, ${line})`)
  }
  presence.stop()
  await database.close()
}

test('a run that does not complete says so and counts as none; Sync Status shows it, and the days before', async ({
  page,
}) => {
  const own = await startSiteServer(SERVER, {}, addPastRuns)
  toStop.push(own.stop)
  await open(page, own.address, 'incharge')
  await press(page, 'Sync Data')
  await expect(page.getByRole('alert')).toContainText('This server knows no hosted server')
  // The failed run must leave no record of a sync, or it would count as one that was made.
  expect(await syncRecords(own.address)).toEqual([])

  await page.goto(`${own.address}/#/sync-status`)
  const days = page.getByText(/^\d\d \w{3} \d{4}$/)
  const line = page.getByRole('main').locator('li:visible')
  // Playwright refuses to click when several elements match, so this also proves that a single day
  // is listed before a month is searched.
  await days.click()
  await press(page, /ERROR LOGS/)
  await press(page, /Green Valley School to\s+Hosted Server/)
  await expect(line).toHaveText(/failed while executing sync service for sync-database\..*HOSTED_SERVER_URL/)

  await page.getByRole('combobox', { name: 'Year' }).click()
  await page.getByRole('option', { name: '2024' }).click()
  await expect(page.getByText('March')).toBeVisible()
  await press(page, 'search')
  await expect(page.getByRole('heading', { name: 'Logs Of March' })).toBeVisible()
  await expect(days).toHaveText(['04 Mar 2024', '12 Mar 2024', '21 Mar 2024'])
  // Index 1 is 12 March, the day with the failed logs. Its time, stored with the offset +05:30,
  // must appear unchanged as 14:07:09.
  await days.nth(1).click()
  await press(page, /ERROR LOGS/)
  await press(page, /Hosted server to Green/)
  await expect(line).toHaveText('14:07:09 : failed while executing sync service for user-logs.')
  expect(await accessibilityFaults(page, 'main')).toEqual([])
})
