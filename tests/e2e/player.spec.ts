/*
 * Plays homework as a learner and compares what the screen says with what the school has on
 * record. The in-charge's connection creates a task and an assignment, the learner works through
 * them in the browser, and the logs are read back over that same connection. A title made from the
 * test's id ties the three together. The tests cover repeated tries, scores, spoken answers with
 * self evaluation, and a log whose confirmation is lost on the way.
 */
import type { PlayerDefaults } from '@records/assignment'
import type { AttemptLog } from '@records/user-log'
import type { Page } from '@playwright/test'
import type { DemoAsset } from '../../server/demo/assets/demo-asset'
import { askingPolitely } from '../../server/demo/assets/multiple-choice-asking-politely'
import { flyingAnimals } from '../../server/demo/assets/multiple-choice-flying-animals'
import { atTheBookshop } from '../../server/demo/assets/recording-at-the-bookshop'
import { sundayAtTheLake } from '../../server/demo/assets/typed-gaps-sunday-at-the-lake'
import { accessibilityFaults } from './accessibility'
import { expect, test as base } from './school'
import { signedInCalls } from './site-calls'

interface Homework {
  /** Gives exercises to a learner, who signs in and opens them. */
  play: (exercises: DemoAsset[], options?: Partial<PlayerDefaults>) => Promise<void>
  /** What the school has on record of them. */
  records: () => Promise<AttemptLog[]>
}

const OPTIONS: PlayerDefaults = {
  noofattempts: 3,
  showgotofunctionality: true,
  showattemptpopup: true,
  showpreviousbutton: true,
  showanswerfunctionality: true,
  showresetfunctionality: true,
  shufflefunctionality: false,
}

/**
 * In milliseconds: 24 × 60 × 60 × 1000.
 */
const DAY = 86_400_000

const test = base.extend<Homework & { title: string; incharge: Awaited<ReturnType<typeof signedInCalls>> }>({
  title: ({}, use, { testId }) => use(`Homework ${testId}`),

  incharge: async ({ server }, use) => {
    const calls = await signedInCalls(server, 'incharge')
    // The connection stays open until the test is over, so `records` can be polled at any point in
    // it.
    await use(calls)
    calls.close()
  },

  play: ({ page, signIn, title, incharge: { call } }, use) =>
    use(async (exercises, options) => {
      const learners = await call('find', 'users', { username: 'learner1@green' })
      // The task comes first, because the assignment refers to it by the uid that the server
      // returns.
      const task = await call('create', 'tasks', {
        title,
        tasktype: 'assets',
        data1: { exersices: exercises.map(({ asset_uid }) => asset_uid) },
        estimated_time: 600,
      })
      // Runs from a day ago to a day ahead, so the homework is open now even if the clocks of
      // server and browser differ a little.
      await call('create', 'assignment', {
        title,
        tasks: { tasks: [task.uid] },
        learners: { learners: learners.data.map(({ uid }) => uid) },
        commences: new Date(Date.now() - DAY).toISOString(),
        expiries: new Date(Date.now() + DAY).toISOString(),
        estimated_time: 600,
        isexam: false,
        defaults: { defaults: { ...OPTIONS, ...options } },
      })
      await signIn('learner1')
      await page.goto('/#/assi-container')
      await page.getByRole('button', { name: title }).click()
      await expect(page.getByText(`Page 1 of ${exercises.length}`)).toBeVisible()
    }),

  records: ({ title, incharge: { call } }, use) =>
    use(async () => {
      const assignments = await call('find', 'assignment', { title })
      // Oldest first, so the position in the list tells the order in which the logs were written.
      const query = { verb: 'attemptAssignment', target: assignments.data[0]?.uid, $sort: { createdAt: 1 } }
      return (await call('find', 'user-logs', query)).data as unknown as AttemptLog[]
    }),
})

/**
 * The name matches as a part, so this also finds a button that reads 'Submit (1 of 3)'.
 */
const submit = (page: Page) => page.getByRole('button', { name: 'Submit' }).click()
const closeNotice = (page: Page) => page.getByRole('button', { name: 'OK' }).click()

test('a wrong answer can be tried again, until the key is shown', async ({ page, play }) => {
  await play([flyingAnimals, askingPolitely, flyingAnimals])
  expect(await accessibilityFaults(page)).toEqual([])

  // Nothing is chosen yet. The loop below still starts at 'Submit (1 of 3)', so an empty answer
  // uses up no attempt.
  await submit(page)
  await expect(page.getByText('Please Attempt!')).toBeVisible()
  await closeNotice(page)

  // The third verdict no longer invites another try, as OPTIONS allows three attempts.
  for (const [button, verdict] of [
    ['Submit (1 of 3)', 'Incorrect! Try again!'],
    ['Submit (2 of 3)', 'Incorrect! Try again!'],
    ['Submit (3 of 3)', 'Incorrect!'],
  ] as const) {
    await page.getByRole('radio', { name: 'the turtle' }).click()
    await page.getByRole('button', { name: button }).click()
    // The first two verdicts read the same, so each has to vanish before the next round, or the
    // old one could be taken for the new.
    await expect(page.getByRole('alert')).toHaveText(verdict)
    // It goes by itself.
    await expect(page.getByRole('alert')).toBeHidden()
  }

  await page.getByRole('button', { name: 'Show Answer' }).click()
  await expect(page.getByRole('radio', { name: 'the parrot' })).toBeChecked()
  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page.getByText('Page 2 of 3')).toBeVisible()
})

test('every attempt counts in the record', async ({ page, play, records }) => {
  await play([sundayAtTheLake, flyingAnimals], { showresetfunctionality: false })
  const fill = async (...words: string[]) => {
    // The position of a word is also the number of its gap.
    for (const [gap, word] of words.entries()) await page.getByRole('textbox').nth(gap).fill(word)
    await submit(page)
    await closeNotice(page)
  }
  await fill('went', 'sat', 'catched', 'not kept')
  await fill('went', 'sat', 'caught', 'didn’t keep')
  await page.getByRole('button', { name: 'Next' }).click()

  // Both attempts end up in one record, which is looked for only after the learner has gone on to
  // the next exercise.
  await expect.poll(records).toHaveLength(1)
  const [record] = await records()
  // The record keeps the score of each attempt as text, 0.50 and then 0.67, and its genericScore
  // equals that of the last.
  expect(record).toMatchObject({
    context: { assetId: sundayAtTheLake.asset_uid, taskID: expect.any(String) },
    session_uid: expect.any(String),
    outcome: { attempts: 2, genericScore: 0.67, userAnswer: [{ score: '0.50' }, { score: '0.67' }] },
  })
  const [first, second] = record?.outcome.userAnswer ?? []
  // The later attempt has to show the longer time. Nothing is greater than Infinity, so a missing
  // first duration fails the test too.
  expect(second?.duration).toBeGreaterThan(first?.duration ?? Infinity)
})

test('spoken answers are sent, and rated by the learner', async ({ page, play, records, server }) => {
  await play([atTheBookshop, flyingAnimals])
  const record = async (sentence: number) => {
    await page.getByRole('button', { name: 'Record' }).nth(sentence).click()
    // Leaves half a second of sound between start and stop.
    await page.waitForTimeout(500)
    await page.getByRole('button', { name: 'Stop', exact: true }).click()
  }
  // One of the two sentences is still without a recording, so the first submit is refused.
  await record(0)
  await submit(page)
  await expect(page.getByText('Please Attempt!')).toBeVisible()
  await closeNotice(page)
  await record(1)
  await submit(page)

  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page.getByText('Do you want to skip self evaluation ?')).toBeVisible()
  await page.getByRole('button', { name: 'No' }).click()
  // The first sentence gets 4 and the last one 5. They are stored as 'good' and 'perfect', and the
  // score is (4 + 5) / 10 = 0.9.
  await page.getByRole('radio', { name: '4' }).first().click()
  await page.getByRole('radio', { name: '5' }).last().click()
  await page.getByRole('button', { name: 'Next' }).click()

  await expect.poll(records).toHaveLength(1)
  const outcome = (await records())[0]?.outcome
  expect(outcome).toMatchObject({ studentEvaluation: ['good', 'perfect'], genericScore: 0.9 })
  // Each sentence has a list of its own, whose first entry is the path of the uploaded file.
  // Fetching it shows that the sound itself arrived, and not just its name.
  for (const [upload] of outcome?.userAnswer?.[0]?.ans as string[][]) {
    const file = await fetch(`${server}/media/userUploadedData/${upload}`)
    expect(file.headers.get('content-type')).toContain('audio/')
  }
})

test('what the learner did is written once, though the server was gone when it mattered', async ({
  page,
  play,
  records,
}) => {
  let isAnswerLost = false
  // Does nothing until a socket opens; from then on it closes the latest one.
  let loseConnection = () => {}
  // Has to be in place before `play` opens the page, as sockets that are already open are not
  // routed.
  await page.routeWebSocket(/socket\.io/, (client) => {
    // Only messages from the server pass through this handler and can be dropped. What the learner
    // sends still goes through by itself.
    client.connectToServer().onMessage((message) => isAnswerLost || client.send(message))
    loseConnection = () => client.close()
  })
  await play([flyingAnimals, flyingAnimals])
  await page.getByRole('radio', { name: 'the parrot' }).click()
  await submit(page)
  await closeNotice(page)

  // The record arrives, but the learner's device does not hear of it.
  isAnswerLost = true
  await page.getByRole('button', { name: 'Next' }).click()
  await expect.poll(records).toHaveLength(1)
  // Cut only after the record is stored, so the device is left with a log that it must take for
  // unsent.
  loseConnection()
  await expect(page.getByText('Your answers are kept on this device.')).toBeVisible()

  isAnswerLost = false
  // An empty list means that the server has confirmed the log at last. Counting the records any
  // sooner could miss a second copy still to come.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('waiting-logs'))).toBe('[]')
  expect(await records()).toHaveLength(1)
})
