/*
 * Checks the figures on the dashboards of the in-charge, trainers and learners against records the
 * tests make themselves. `addLearner`, `giveHomework` and `attempt` write through service calls,
 * each with a connection of its own, and the pages are then read as a person sees them. The tests
 * share one school and leave their records in it, so those that need exact numbers add new
 * learners, whose counts start at nothing.
 */
import type { Page } from '@playwright/test'
import { askingPolitely } from '../../../server/demo/assets/choice/multiple-choice-asking-politely'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { divisionId } from '../../../server/demo/demo-school'
import { markedOutcome } from '../../bench/year/logs'
import { accessibilityFaults } from '../accessibility'
import { giveHomework } from '../homework'
import { expect, test } from '../school'
import { signedInCalls } from '../site-calls'

// These tests count what a whole school has, and so they have a school of their own.
test.use({ serverSettings: { BRAND_TELEPHONE: 'dashboards' } })
// The tests of this file run in order in one worker, and not beside each other, because they count
// and change the same school.
test.describe.configure({ mode: 'default' })
test.skip(({ isMobile }) => isMobile, 'The width makes no difference')

const HOUR = 3_600_000

const tile = (page: Page, words: string) => page.getByRole('listitem').filter({ hasText: words })
const card = (page: Page, name: string) => page.getByRole('region', { name })

/**
 * Creates the account as the in-charge. The field `user_uid` carries the uid of the learner role
 * here, not of a person. Without `belongs_to` the learner is in no class.
 */
async function addLearner(server: string, name: string, belongs_to = '') {
  const office = await signedInCalls(server, 'incharge')
  const roles = await office.call('find', 'roles', { title: 'learner' })
  const account = { userName: `${name}@green`, password: 'green-1234' }
  await office.call('create', 'user-profile', {
    user_uid: roles.data[0]?.uid,
    name: { firstname: name },
    belongs_to,
    ...account,
  })
  office.close()
}

/** The learner answers the first exercise of an assignment. */
async function attempt(server: string, name: string, target: string, changes: object = {}) {
  // Signs in as the learner, who must have been given the assignment, and logs an answer to its
  // first task only. One attempt therefore finishes homework of one exercise and half of homework
  // with two. The asset is fixed, so `flyingAnimals` has to be the first exercise given.
  const { call, close } = await signedInCalls(server, name)
  const [assignment] = (await call('find', 'assignment', { uid: target })).data
  const [taskID] = (assignment?.tasks as { tasks: string[] } | undefined)?.tasks ?? []
  const context = { taskID, assetId: flyingAnimals.asset_uid }
  // `changes` is spread last and so replaces parts of a marked outcome, such as its duration or
  // whether it still waits for evaluation.
  const outcome = { ...markedOutcome(1), ...changes }
  await call('create', 'user-logs', { verb: 'attemptAssignment', target, context, outcome, session_uid: target })
  close()
}

test('two waiting attempts are one evaluation, and an hour that has begun counts', async ({
  page,
  server,
  signIn,
  browser,
}) => {
  await addLearner(server, 'isha')
  const teacher = await signedInCalls(server, 'trainer2')
  const target = await giveHomework(teacher, 'isha', [flyingAnimals])
  teacher.close()
  const learner = await browser.newPage({ baseURL: server })

  // Exactly 3,600,000 ms is one hour and shows as 01. The second attempt adds a single
  // millisecond, and the hours are rounded up to 02.
  await attempt(server, 'isha', target, { isEvaluated: 'pending', duration: HOUR })
  await signIn('isha', learner)
  await expect(tile(learner, 'Spent (hrs)')).toHaveText(/^01\D/)
  await attempt(server, 'isha', target, { isEvaluated: 'pending', duration: 1 })
  await learner.reload()
  // The second attempt was at the same question of the same assignment, so these two counts stay
  // at 01 while the time grows.
  await expect(learner.getByRole('list', { name: 'Statistics' }).getByRole('listitem')).toHaveText([
    /^01\s*Assignments\s+Active/,
    /^01\s*Questions\s+Attempted/,
    /^02\s*Time\s+Spent/,
  ])
  await learner.close()

  await signIn('trainer2')
  // Two pending attempts by one learner at one assignment make one evaluation for the trainer.
  await expect(tile(page, 'Evaluation Pending')).toHaveText(/^01\D/)
  const progress = card(page, 'Learner Progress Report')
  await progress.getByText('Values').click()
  // The Swedish locale writes a date as 2024-03-21, the form used in the table. The day is taken
  // in Indian time, so the check also holds when UTC has another date.
  const today = new Date().toLocaleDateString('sv-SE', { timeZone: 'Asia/Kolkata' })
  // Minutes are not rounded up as the hours are: 3,600,001 ms gives 60.
  await expect(progress.getByRole('row').last()).toHaveText(new RegExp(`^${today}\\s*60\\s*[1-9]`))
})

test('a figure that failed is not shown as known, and keeps no other waiting', async ({ page, signIn }) => {
  let isBroken = true
  // The route is set before signing in, so that it catches the socket when the page opens it. Only
  // messages to the server are altered. "sum_of_duration" does not occur within
  // "sum_of_learner_duration", so the request for the learners' hours passes unharmed and must be
  // answered.
  await page.routeWebSocket(/socket\.io/, (socket) => {
    const server = socket.connectToServer()
    socket.onMessage((sent) => server.send(isBroken ? String(sent).replace('sum_of_duration', 'no_sum') : sent))
  })
  await signIn('incharge')
  const hours = tile(page, 'Trainer Hours')
  await expect(hours).toHaveText(/^–.*Could not be counted/)
  await expect(tile(page, 'Learner Hours')).toHaveText(/^\d\d.*of Last 30 Days/)

  isBroken = false
  await hours.getByRole('button', { name: 'More filter' }).click()
  await page.getByRole('radio', { name: '3 Month' }).click()
  // Choosing a period changes nothing yet; the tile keeps its 30 days until Go is pressed, which
  // also asks again for the figure that failed.
  await expect(hours).toContainText('of Last 30 Days')
  await page.getByRole('button', { name: 'Go', exact: true }).click()
  await expect(hours).toHaveText(/^\d\d.*of Last 90 Days\s*$/)
})

test('the in-charge sees a learner come, raise a hand and go', async ({ page, server, signIn }) => {
  await signIn('incharge')
  const online = card(page, "Who's online").getByRole('button')
  await expect(online).toHaveText(['Incharge 1', 'Staff 0', 'Trainer 0', 'Learner 0'])
  // An open connection is enough to count as online; no page is needed. Closing it below brings
  // the number back to 0.
  const learner = await signedInCalls(server, 'learner2')
  await expect(online.last()).toHaveText('Learner 1')

  // Raises the hand of the learner through the service, with the status as a string. The
  // in-charge's page must show it without a reload.
  await learner.call('patch', 'who-is-online', 1, {}, { uid: learner.uid, status: 'true' })
  await page.getByRole('button', { name: 'Help 1' }).click()
  await tile(page, 'Diya Menon').getByRole('button', { name: 'Dismiss' }).click()
  await expect(page.getByText('No hand is raised.')).toBeVisible()
  await page.getByRole('button', { name: 'Close' }).click()

  learner.close()
  await expect(online.last()).toHaveText('Learner 0')
})

test('the card shows five of six learners, the full view all; a reload keeps the choice', async ({
  page,
  server,
  signIn,
}) => {
  // Three more learners bring V-A to six, one more than the card has room for.
  for (const name of ['anil', 'bela', 'chitra']) await addLearner(server, name, divisionId('V', 'A'))
  await signIn('incharge')
  const board = card(page, "Learners' Leader Board")
  await board.getByRole('combobox').click()
  await page.getByRole('option', { name: 'V-A', exact: true }).click()
  await board.getByRole('button', { name: 'Filter' }).click()
  await page.getByRole('button', { name: 'go', exact: true }).click()
  // The reload comes before anything is counted, so the lists below show that the chosen class was
  // kept.
  await page.reload()

  await expect(board.getByRole('listitem')).toHaveCount(5)
  await board.getByRole('button', { name: 'view all' }).click()
  const full = page.getByRole('dialog', { name: "Full Learners' Leader Board" })
  await expect(full.getByRole('listitem')).toHaveCount(6)
  await expect(full).toContainText(/Selected Class: V-A\s*1-\w+-\d+\s+To/)
})

for (const name of ['incharge', 'trainer1']) {
  test(`a coloured day leads ${name} to the teacher report of that day`, async ({ page, signIn }) => {
    await signIn(name)
    const calendar = card(page, 'Activity Report')
    // Either outcome will do, a chart or the words that there is no data; what matters is that the
    // page has got its answer before the calendar is used.
    await expect(page.getByRole('img', { name: 'Minutes of work' }).or(page.getByText('No data'))).toBeVisible()
    await calendar.getByRole('button', { name: 'Previous' }).click()
    // The last coloured day of the month before. Its number is read before the click, since the
    // click leaves this page.
    const day = calendar.getByRole('button', { name: /items? on/ }).last()
    const number = Number(await day.textContent())
    await day.click()
    await expect(page).toHaveURL(/#\/teacherReport$/)
    // Day 7 may be written "7-" or "07-". The word boundary keeps it from matching "17-".
    await expect(page.getByRole('dialog')).toContainText(new RegExp(`\\b0?${number}-`))
  })
}

test("the learner's dashboard has the half-done first, resumes it, and refuses the expired", async ({
  page,
  server,
  signIn,
}) => {
  await addLearner(server, 'manu')
  const teacher = await signedInCalls(server, 'trainer1')
  const daysAgo = (days: number) => new Date(Date.now() - days * 24 * HOUR).toISOString()
  const both = [flyingAnimals, askingPolitely]
  // Began five days ago and ended yesterday, so it is expired from the start.
  await giveHomework(teacher, 'manu', both, { title: 'Too late', commences: daysAgo(5), expiries: daysAgo(1) })
  // One of two exercises is answered here, which gives 50.00 and Pending; in the next line one of
  // one, which gives 100.00 and Completed.
  await attempt(server, 'manu', await giveHomework(teacher, 'manu', both, { title: 'Begun' }))
  await attempt(server, 'manu', await giveHomework(teacher, 'manu', [flyingAnimals], { title: 'Done' }))
  await giveHomework(teacher, 'manu', both, { title: 'Fresh' })
  teacher.close()

  await signIn('manu')
  await page.goto('/#/lDashboard')
  const cards = page.getByRole('region', { name: 'Assignment', exact: true })
  // The cards put the begun homework first, and the expired one is not among these three. The
  // table below has another order, the newest first.
  await expect(cards.getByRole('listitem')).toHaveText([/Begun Pending/, /Done Completed/, /Fresh Not Attempted/])
  await expect(page.locator('details tbody tr')).toHaveText([
    /Fresh\s*0.00/,
    /Done\s*100.00/,
    /Begun\s*50.00/,
    /Too late\s*0.00/,
  ])
  expect(await accessibilityFaults(page)).toEqual([])

  // The expired homework is on the next page of cards. It can be clicked, but the click only
  // brings the message.
  await cards.getByRole('button', { name: 'Next' }).click()
  await expect(cards.locator('.expired')).toContainText('Too late')
  await cards.getByRole('button', { name: 'Too late' }).click()
  await expect(page.getByText('Assignment expired!')).toBeVisible()

  await cards.getByRole('button', { name: 'Previous' }).click()
  await cards.getByRole('button', { name: 'Begun' }).click()
  await page.getByRole('button', { name: 'Resume' }).click()
  // The first exercise was already answered, so resuming opens the second.
  await expect(page.getByText('Page 2 of 2')).toBeVisible()
})
