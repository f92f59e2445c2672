/*
 * Checks that whatever a learner was told about an answer is also on record, however abruptly the
 * page ends. One table holds the answers and another the ways to end, and each ending gets a test
 * that plays the whole table of answers in tabs of one browser. After the end, the browser is
 * opened again on the same device folder, so that answers kept there can still reach the server,
 * and a teacher's connection reads the records. Two more tests cover tabs that share a device: an
 * exam opened twice, and a waiting answer when someone else signs in.
 */
import { chromium, type BrowserContext, type Page } from '@playwright/test'
import type { AttemptOutcome } from '@records/work/user-log'
import type { DemoAsset } from '../../../server/demo/assets/demo-asset'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { atTheBookshop } from '../../../server/demo/assets/recording/recording-at-the-bookshop'
import { farmAndClothes } from '../../../server/demo/assets/word-games/word-spell-farm-and-clothes'
import { handsOf, type Hands } from '../exercises/hands'
import { spell } from '../exercises/recipes/word-games'
import { giveHomework } from '../homework'
import { lineOf } from '../line'
import { openScreen } from '../open-screen'
import { expect, signInAt, test } from '../school'
import { signedInCalls } from '../site-calls'

test.skip(({ hasTouch }) => hasTouch, 'The width does not matter')
// Each plays in six tabs.
test.slow()

/**
 * An answer to one exercise and what should follow from it. Where `verdict` is given, its text
 * must be on the screen before the page is ended. Without an `outcome`, the school must have no
 * record at all.
 */
interface Told {
  exercise: DemoAsset
  isExam?: boolean
  isForTeacher?: boolean
  answer: (hands: Hands) => Promise<unknown>
  verdict?: string
  /** What must be on record, however the page ends. */
  outcome?: Partial<AttemptOutcome>
}

/**
 * Records both sentences and submits. Inside, `speak` means the one taken from the hands, which
 * hides this function, so it does not call itself.
 */
async function speak({ speak, press }: Hands) {
  await speak(0)
  await speak(1)
  await press('Submit')
}

/**
 * The keys describe the cases to the reader; the tests use the values alone.
 */
const told: Record<string, Told> = {
  'a recording for the teacher': {
    exercise: atTheBookshop,
    isForTeacher: true,
    answer: speak,
    verdict: 'Answer sent for evaluation.',
    outcome: { isEvaluated: 'pending' },
  },
  'a recording with own stars': {
    exercise: atTheBookshop,
    // Rates the first sentence and leaves the second without stars, so the expected evaluation has
    // a single entry.
    async answer(hands) {
      await speak(hands)
      await hands.page.getByRole('radio', { name: 'Stars 4' }).first().click()
    },
    verdict: 'Evaluate by your self',
    outcome: { isEvaluated: 'complete', studentEvaluation: ['good'] },
  },
  'a right answer': {
    exercise: flyingAnimals,
    answer: ({ press }) => press('the parrot', 'Submit (1 of 3)'),
    verdict: 'Correct answer!',
    outcome: { genericScore: 1 },
  },
  'a wrong answer that can be tried again': {
    exercise: flyingAnimals,
    // Further tries are open after this verdict, so no outcome is given and no record may exist.
    answer: ({ press }) => press('the turtle', 'Submit (1 of 3)'),
    verdict: 'Incorrect! Try again!',
  },
  'a wrong answer in an exam': {
    exercise: flyingAnimals,
    isExam: true,
    // The button of an exam shows no count of tries, and a first wrong answer is final: it is
    // recorded with score 0.
    answer: ({ press }) => press('the turtle', 'Submit'),
    verdict: 'Incorrect!',
    outcome: { genericScore: 0 },
  },
  'the first word of four in an exam': {
    exercise: farmAndClothes,
    isExam: true,
    // No verdict appears between the words. One right word of four makes 0.25, and it must be on
    // record before the exercise is complete.
    answer: (hands) => spell(hands, 'GOAT', 'Next'),
    outcome: { genericScore: 0.25 },
  },
}

/** How the pages of a browser end, all at once. */
const ends: Record<string, (context: BrowserContext, pages: Page[]) => Promise<unknown>> = {
  // The command may get no reply, since the page that would answer is gone. The crash event
  // therefore counts as well, and an error from either one is ignored.
  crashes: (context, pages) =>
    Promise.all(
      pages.map(async (page) => {
        const devtools = await context.newCDPSession(page)
        await Promise.race([devtools.send('Page.crash'), page.waitForEvent('crash')]).catch(() => undefined)
      }),
    ),
  'is loaded anew': (_context, pages) => Promise.all(pages.map((page) => page.reload())),
  'is closed': (_context, pages) => Promise.all(pages.map((page) => page.close())),
  // Moves the page's clock on by 3,600,000 ms, which is an hour and far beyond the 600 seconds of
  // the exams. The original function is bound first because it fails when called without its
  // object.
  async 'has no time left'(_context, pages) {
    for (const page of pages) {
      await page.evaluate(() => {
        const now = performance.now.bind(performance)
        performance.now = () => now() + 3_600_000
      })
      // Exercises outside an exam have no clock to run out, so there is no message to wait for.
      const isExam = await page.getByText('Remaining Time:').isVisible()
      if (isExam) await expect(page.getByText('Your time is up!')).toBeVisible()
    }
  },
  async 'goes with its browser, which is killed'(context) {
    // Finds the main process of the browser, as killing it leaves the pages no chance to save
    // anything. If its id is not told, the test stops with an error before anything is killed.
    const devtools = await context.browser()?.newBrowserCDPSession()
    const { processInfo = [] } = (await devtools?.send('SystemInfo.getProcessInfo')) ?? {}
    const browser = processInfo.find(({ type }) => type === 'browser')?.id
    if (!browser) throw new Error('The browser does not tell its process')
    // Listening starts before the kill, or the event could pass unnoticed.
    const closed = context.waitForEvent('close')
    process.kill(browser, 'SIGKILL')
    await closed
  },
}

for (const [end, endAll] of Object.entries(ends)) {
  test(`what a learner was told is on record though the page ${end}`, async ({
    launchOptions,
    permissions,
    server,
  }, testInfo) => {
    // Both calls use the same folder, so the second browser finds what the first one stored.
    // Signing in again as the same learner lets the waiting records go out.
    async function openBrowser() {
      const device = testInfo.outputPath('device')
      const opened = await chromium.launchPersistentContext(device, { ...launchOptions, permissions, baseURL: server })
      await signInAt(opened.pages()[0] ?? (await opened.newPage()), 'learner5')
      return opened
    }
    let context = await openBrowser()
    const teacher = await signedInCalls(server, 'incharge')

    // Each exercise becomes a homework of its own, whose id later finds the records of that case
    // and no other.
    const given: { outcome: Told['outcome']; target: string }[] = []
    const pages: Page[] = []
    for (const { exercise, isExam = false, isForTeacher, answer, verdict, outcome } of Object.values(told)) {
      const target = await giveHomework(teacher, 'learner5', [exercise], { isexam: isExam })
      given.push({ outcome, target })
      const page = await context.newPage()
      pages.push(page)
      await page.goto('/#/dashboard')
      await expect(page.getByText('Main Menu')).toBeVisible()
      // The exercises listed here are for the teacher to rate; with an empty list the learner
      // gives the stars.
      const evaluationExe = isForTeacher ? [exercise.asset_uid] : []
      await openScreen(page, 'ex-content-page', {
        ExList: [exercise],
        assignmentID: target,
        evaluationExe,
        isExam,
        examTime: 600,
      })
      await answer(handsOf(page, false))
      if (verdict) await expect(page.getByText(verdict, { exact: true }).first()).toBeVisible()
    }

    // The order matters: the pages end first, then the browser closes and lets go of the folder,
    // and then it is opened anew.
    await endAll(context, pages)
    await context.close()
    context = await openBrowser()
    for (const { target, outcome } of given) {
      const records = async () => (await teacher.call('find', 'user-logs', { verb: 'attemptAssignment', target })).data
      // Arrays must agree in length too: `[{ outcome }]` asks for exactly one record and `[]` for
      // none.
      await expect.poll(records).toMatchObject(outcome ? [{ outcome }] : [])
    }
    teacher.close()
    await context.close()
  })
}

test('of an exam in two tabs, the answer that was told first counts', async ({ page, context, server, signIn }) => {
  await signIn('learner6')
  const teacher = await signedInCalls(server, 'incharge')
  const assignmentID = await giveHomework(teacher, 'learner6', [flyingAnimals], { isexam: true })
  // A page of the same context shares the sign-in of the first.
  const other = await context.newPage()
  // Both tabs open the exam before either answers, so the second one cannot learn of the first
  // answer by loading.
  for (const tab of [page, other]) {
    await tab.goto('/#/dashboard')
    await expect(tab.getByText('Main Menu')).toBeVisible()
    await openScreen(tab, 'ex-content-page', { ExList: [flyingAnimals], assignmentID, isExam: true, examTime: 600 })
  }
  const records = async () =>
    (await teacher.call('find', 'user-logs', { verb: 'attemptAssignment', target: assignmentID })).data
  const wrong = [{ outcome: { genericScore: 0 } }]
  await handsOf(page, false).press('the turtle', 'Submit')
  await expect(page.getByText('Incorrect!')).toBeVisible()
  // Nobody changes tabs faster than that.
  await expect.poll(records).toMatchObject(wrong)
  await handsOf(other, false).press('the parrot', 'Submit')
  await expect(other.getByText('This exam has been sat already')).toBeVisible()
  // The right answer of the second tab must neither replace the wrong one nor be added to it.
  expect(await records()).toMatchObject(wrong)
  teacher.close()
})

test('an answer that waits is never written under the name of whoever signs in next in another tab', async ({
  page,
  context,
  server,
  signIn,
}) => {
  // The page has not heard of it yet, or is slow to load anew.
  await page.addInitScript(() => window.addEventListener('storage', (event) => event.stopImmediatePropagation()))
  // The script above was added to the first page alone, so this tab still hears of changes in the
  // storage.
  const tab = await context.newPage()
  const lines = [await lineOf(page), await lineOf(tab)]
  // Neither tab can write a record for now, so the answer has to stay on the device.
  for (const line of lines) line.failing = /"create","user-logs"/
  await signIn('learner1')
  const teacher = await signedInCalls(server, 'incharge')
  const assignmentID = await giveHomework(teacher, ['learner1', 'learner2'], [flyingAnimals])
  await openScreen(page, 'ex-content-page', { ExList: [flyingAnimals], assignmentID })
  // Waits for a line in the console of the first page. It has to be called before the step that
  // causes the line, as earlier messages are not looked through.
  const says = (words: string) => page.waitForEvent('console', (message) => message.text().includes(words))
  const waits = says('A record waits on this device')
  await handsOf(page, false).press('the parrot', 'Submit (1 of 3)')
  await waits

  // Both tabs share one storage, so this replaces the token of learner1 under the first page.
  await signIn('learner2', tab)
  // The other tab's storage reaches this one a moment later.
  const token = (where: Page) => where.evaluate(() => localStorage.getItem('feathers-jwt'))
  const latest = await token(tab)
  expect(latest).toBeTruthy()
  await expect.poll(() => token(page)).toBe(latest)
  const refused = says('has signed out')
  // Records may pass again, and the short cut makes the first page connect anew, now with the
  // token of learner2 in the storage.
  for (const line of lines) line.failing = undefined
  lines[0]?.cut()
  await page.waitForTimeout(100)
  if (lines[0]) lines[0].isCut = false
  await refused
  const records = async () =>
    (await teacher.call('find', 'user-logs', { verb: 'attemptAssignment', target: assignmentID })).data
  // The answer was held back: nothing is on record, under either name.
  expect(await records()).toEqual([])

  await page.close()
  await signIn('learner1', tab)
  // This connection serves to learn the id of learner1 and is closed at once. The record must
  // carry that id once its owner is back.
  const { uid: actor, close } = await signedInCalls(server, 'learner1')
  close()
  await expect.poll(records).toMatchObject([{ actor }])
  teacher.close()
})
