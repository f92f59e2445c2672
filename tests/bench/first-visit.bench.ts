/*
 * Measures how long a learner waits from opening the site to the first question of a homework,
 * over a line of chosen speed and delay. A teacher first gives the homework to six learners, and
 * each visit takes the next of them from the shared list. `twoVisits` makes one visit with an
 * empty cache and one with a full cache; the tests either report these times or derive the number
 * of round trips from them.
 */
import type { Browser, Page } from '@playwright/test'
import { demoAssets } from '../../server/demo/assets/all'
import { giveHomework } from '../e2e/homework'
import { expect, test } from '../e2e/school'
import { signedInCalls } from '../e2e/site-calls'
import { found } from './results'
import { poorLineTo, slowFourTimes } from './slow'
import { timed } from './timing'

const HOMEWORK = 'The first homework'
const KINDS = ['MC', 'TF', 'FIB', 'MATCH']
const WIDE = 1_000_000
const LONG = 1_000

// The page calls where it came from: along the poor line.
test.use({ serverSettings: { BEHIND_PROXY: 'yes' } })

/** Each visit is another learner's, who has not begun yet. */
const learners = Array.from({ length: 6 }, (_, place) => `learner${place + 1}`)

test.beforeAll(async ({ server }) => {
  const teacher = await signedInCalls(server, 'incharge')
  // Only exercises of the four kinds go into the homework.
  const exercises = demoAssets.filter(({ content }) => KINDS.includes(content.content.info.asset_type_alias))
  await giveHomework(teacher, learners, exercises, { title: HOMEWORK })
  teacher.close()
})

/**
 * The milliseconds that a learner waits on the way from the first page to the first question. While she types and reads,
 * the page may work, and nobody waits.
 */
async function visit(page: Page, address: string): Promise<number> {
  const name = page.getByLabel('User Name')
  const homework = page.getByRole('button', { name: HOMEWORK })
  const press = (button: string) => page.getByRole('button', { name: button }).click()

  const untilForm = await timed(async () => {
    // Returns as soon as the navigation is committed; the click then waits for the field itself,
    // so the time ends when the form can be used.
    await page.goto(address, { waitUntil: 'commit' })
    await name.click()
  })
  // Takes a learner off the list for good. The two tests make three pairs of visits, which use up
  // the six; another visit needs another learner.
  await name.fill(`${learners.shift()}@green`)
  await page.waitForTimeout(4_000)
  await page.getByLabel('Password').fill('green-1234')
  await page.waitForTimeout(4_000)

  const untilList = await timed(async () => {
    await press('Login')
    await press('Assignment')
    await expect(homework).toBeVisible()
  })
  await page.waitForTimeout(2_000)

  const untilQuestion = await timed(async () => {
    await homework.click()
    await expect(page.getByRole('button', { name: 'Submit' })).toBeVisible()
  })
  return untilForm + untilList + untilQuestion
}

/** With an empty cache, and on another day with a full one. */
async function twoVisits(browser: Browser, server: string, kilobits: number, roundTrip: number, isSlow = false) {
  const line = await poorLineTo(server, kilobits, roundTrip)
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true })
  if (isSlow) await slowFourTimes(page)
  const first = await visit(page, line.address)
  // Clearing the cookies while keeping the browser context ends the session but leaves the cached
  // files for the second visit.
  await page.context().clearCookies()
  const next = await visit(page, line.address)
  // The context is closed before the line, so that no page is left talking to a line that is gone.
  await page.context().close()
  line.close()
  return { first, next }
}

test('To the first question with 250 kbit/s, 400 ms there and back, a processor slowed four times', async ({
  browser,
  server,
}) => {
  test.setTimeout(180_000)
  const { first, next } = await twoVisits(browser, server, 250, 400, true)
  found(
    `${(first / 1000).toFixed(1)} s at the first visit (aim: 16), ${(next / 1000).toFixed(1)} s at the next (aim: 5)`,
  )
})

test('To the first question, the round trips in a row', async ({ browser, server }) => {
  test.setTimeout(180_000)
  const near = await twoVisits(browser, server, WIDE, 0)
  const far = await twoVisits(browser, server, WIDE, LONG)
  // On a line this wide, the delay makes the difference: 2,300 ms near and 9,400 ms far leave
  // 7,100 ms, which at 1,000 ms a trip rounds to 7.
  const trips = (visit: 'first' | 'next') => Math.round((far[visit] - near[visit]) / LONG)
  found(`${trips('first')} at the first visit, ${trips('next')} at the next`)
})
