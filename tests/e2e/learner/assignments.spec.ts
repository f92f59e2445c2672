/*
 * Follows homework and exams from the learner's list to the result, through interruptions, lost
 * connections and expired time. Each test has a teacher's connection that creates the assignment
 * with `giveHomework` and afterwards reads the attempts from the server, while the learner works
 * in the browser. Where the connection matters, `lineOf` is taken before signing in, and the test
 * then lets chosen traffic fail or cuts the line altogether. Most checks compare what the learner
 * sees with what is on record.
 */
import type { Page } from '@playwright/test'
import type { AttemptLog, UserLog } from '@records/work/user-log'
import { askingPolitely } from '../../../server/demo/assets/choice/multiple-choice-asking-politely'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { atTheBookshop } from '../../../server/demo/assets/recording/recording-at-the-bookshop'
import { rooftopGardenChoice } from '../../../server/demo/assets/choice/comprehension-rooftop-garden-choice'
import { lateAndHungry } from '../../../server/demo/assets/sentences/sentence-game-late-and-hungry'
import { farmAndClothes } from '../../../server/demo/assets/word-games/word-spell-farm-and-clothes'
import { accessibilityFaults } from '../accessibility'
import { handsOf } from '../exercises/hands'
import { giveHomework } from '../homework'
import { lineOf } from '../line'
import { openScreen } from '../open-screen'
import { expect, test as base } from '../school'
import { signedInCalls } from '../site-calls'

const test = base.extend<{ teacher: Awaited<ReturnType<typeof signedInCalls>> }>({
  // What follows `use` runs when the test is over, so the teacher's connection stays open
  // throughout and is then closed.
  teacher: async ({ server }, use) => {
    const calls = await signedInCalls(server, 'incharge')
    await use(calls)
    calls.close()
  },
})

/**
 * Chooses an option, submits it and closes the verdict, leaving the page ready for Next or Finish.
 */
async function answer(page: Page, option: string) {
  await page.getByRole('radio', { name: option }).click()
  await page.getByRole('button', { name: 'Submit' }).click()
  await page.getByRole('button', { name: 'OK' }).click()
}

/**
 * Scores of all attempts at an assignment, sorted by id so that they can be compared as an ordered
 * list. An exercise that could not be played shows up as null.
 */
async function scoresOf({ call }: Awaited<ReturnType<typeof signedInCalls>>, target: string) {
  const { data } = await call('find', 'user-logs', { verb: 'attemptAssignment', target, $sort: { id: 1 } })
  return (data as unknown as AttemptLog[]).map(({ outcome }) => outcome.genericScore)
}

/**
 * Opens the tabs in the order of the keys and checks each one's count; a count of 0 expects the
 * bare name and the empty message. The last tab stays open, and callers rely on this: `{ Pending:
 * 0, New: 1 }` leaves New open for the click that follows.
 */
async function expectTabs(page: Page, counts: Record<string, number>) {
  for (const [tab, count] of Object.entries(counts)) {
    await page.getByRole('tab', { name: tab }).click()
    await expect(page.getByRole('tab', { selected: true })).toHaveText(count ? `${tab} ${count}` : tab)
    await expect(page.getByRole('listitem')).toHaveCount(count)
    await expect(page.getByText('No Assignment Assigned.')).toBeVisible({ visible: !count })
  }
}

test('a learner begins an assignment, goes on with it later, rates it and sees the result', async ({
  page,
  signIn,
  teacher,
}) => {
  const target = await giveHomework(teacher, 'learner7', [flyingAnimals, askingPolitely, rooftopGardenChoice])
  const logs = async (verb: string) => {
    const { data } = await teacher.call('find', 'user-logs', { verb, target })
    return data as unknown as UserLog[]
  }

  await signIn('learner7')
  await page.getByRole('button', { name: 'Assignment' }).click()
  await expectTabs(page, { Pending: 0, New: 1 })
  expect(await accessibilityFaults(page)).toEqual([])
  await page.getByRole('listitem').click()
  await answer(page, 'the parrot')
  await page.getByRole('button', { name: 'Next' }).click()
  // Waits for the second page before closing, so that the sitting is left at a known place.
  await expect(page.getByText('Page 2 of 3')).toBeVisible()
  await page.getByRole('button', { name: 'Close' }).click()

  await expectTabs(page, { New: 0, Pending: 1 })
  await page.getByRole('listitem').click()
  await page.getByRole('button', { name: 'Resume' }).click()
  await expect(page.getByText('Page 2 of 3')).toBeVisible()
  await answer(page, 'Could I borrow a pen, please?')
  await page.getByRole('button', { name: 'Next' }).click()
  await answer(page, 'seeds and a bowl of water for the birds')
  await page.getByRole('button', { name: 'Finish' }).click()

  await page.getByRole('button', { name: 'submit' }).click()
  await expect(page.getByText('Please give your feedback')).toBeVisible()
  await page.getByRole('radio', { name: 'Thumbs 4' }).click()
  await page.getByRole('button', { name: 'submit' }).click()
  await expect(page.getByText('Total: 3 assets.')).toBeVisible()
  await expect(page.getByText('Your score is 3.00/3')).toBeVisible()
  expect(await accessibilityFaults(page)).toEqual([])

  const attempts = (await logs('attemptAssignment')) as AttemptLog[]
  // The set keeps each sitting's id once, so `otherSittings` holds whatever goes beyond the first.
  // It must be empty: closing and resuming may not start a new sitting.
  const [session_uid, ...otherSittings] = new Set(attempts.map((log) => log.session_uid))
  expect([attempts.length, otherSittings]).toEqual([3, []])
  // The rating has to carry the id of the same sitting as the attempts.
  expect(await logs('ratingAssignment')).toMatchObject([{ outcome: { learnerRating: 4, session_uid } }])

  await page.getByRole('button', { name: 'Close' }).click()
  await expectTabs(page, { New: 0, Pending: 0 })
  await page.getByRole('tab', { name: 'Completed' }).click()
  await expect(page.getByRole('listitem').first()).toContainText('Homework of learner7')
})

test('a resumed sitting leads only to what it lacks, and ends there', async ({ page, signIn, teacher, server }) => {
  const exercises = [flyingAnimals, atTheBookshop, askingPolitely] as const
  const target = await giveHomework(teacher, 'learner9', [...exercises])
  // `giveHomework` answers only the assignment's id, but the attempts below need the task's, so it
  // is read back here.
  const [{ tasks } = { tasks: { tasks: [] } }] = (await teacher.call('find', 'assignment', { uid: target })).data
  const learner = await signedInCalls(server, 'learner9')
  // The first and third exercises are put on record directly, which leaves a gap only at page 2.
  for (const { asset_uid: assetId } of [flyingAnimals, askingPolitely]) {
    const context = { taskID: tasks.tasks[0], assetId }
    const assetType = { group: 'practice', value: 'MC' }
    const outcome = { attempts: 1, userAnswer: [], actualAnswer: [], genericScore: 1, isEvaluated: 'auto', duration: 1 }
    const log = { verb: 'attemptAssignment', target, context, session_uid: 'first', outcome: { ...outcome, assetType } }
    await learner.call('create', 'user-logs', log)
  }
  learner.close()

  await signIn('learner9')
  await page.getByRole('button', { name: 'Assignment' }).click()
  await page.getByRole('tab', { name: 'Pending' }).click()
  await page.getByRole('listitem').filter({ hasText: 'Homework of learner9' }).click()
  await page.getByRole('button', { name: 'Resume' }).click()
  // Resume goes to the gap, not to the page after the last attempt.
  await expect(page.getByText('Page 2 of 3')).toBeVisible()
  const { speak, press } = handsOf(page, false)
  await speak(0)
  await speak(1)
  // Page 3 is already on record, so Finish is offered here on page 2.
  await press('Submit', 'Finish', 'Yes')
  await expect(page.getByText('Do you want to skip remaining')).toBeVisible()
  await press('Yes')
  await expect(page.getByText('Kindly rate your experience')).toBeVisible()
  const { data } = await teacher.call('find', 'user-logs', { verb: 'attemptAssignment', target })
  // The new attempt joins the sitting `first`, which was made up above, instead of opening its
  // own.
  expect(data.map(({ session_uid }) => session_uid)).toEqual(['first', 'first', 'first'])
})

test('an exercise that could not be fetched is left for Resume, and comes when the line is back', async ({
  page,
  signIn,
  teacher,
}) => {
  const line = await lineOf(page)
  const target = await giveHomework(teacher, 'learner4', [flyingAnimals, farmAndClothes, askingPolitely])
  await signIn('learner4')
  const { press } = handsOf(page, false)
  await press('Assignment')
  await page.getByRole('button', { name: 'Homework' }).click()
  await answer(page, 'the parrot')
  // Set only after the first answer: the spelling exercise that comes next needs these words and
  // cannot load.
  line.failing = /get-words/
  await press('Next')
  await expect(page.getByText('This exercise could not be loaded.')).toBeVisible()
  await press('Next')
  await answer(page, 'Could I borrow a pen, please?')
  await press('Finish')
  await expect(page.getByText('Kindly rate your experience')).toBeVisible()
  const { data } = await teacher.call('find', 'user-logs', { verb: 'attemptAssignment', target })
  // Two records for three pages: the exercise that did not load leaves none, which is why the
  // assignment is still pending below.
  expect(data).toMatchObject([{ outcome: { genericScore: 1 } }, { outcome: { genericScore: 1 } }])

  await page.goto('/#/assi-list')
  await page.getByRole('tab', { name: 'Pending' }).click()
  await page.getByRole('button', { name: 'Homework' }).click()
  await press('Resume')
  await expect(page.getByText('Page 2 of 3')).toBeVisible()
  // The words are still failing at this point, so Resume finds the right page but not its
  // exercise.
  await expect(page.getByText('This exercise could not be loaded.')).toBeVisible()
  // The failure is lifted before the line is cut and restored. The exercise then has to appear by
  // itself, without another press.
  line.failing = undefined
  line.cut()
  line.isCut = false
  await expect(page.getByRole('button', { name: 'Slot 1' })).toBeVisible()
})

test('an exam begins when all its pages are there, and goes on without the line', async ({ page, signIn, teacher }) => {
  const line = await lineOf(page)
  await giveHomework(teacher, 'learner5', [flyingAnimals, farmAndClothes], { isexam: true })
  await signIn('learner5')
  const { press } = handsOf(page, false)
  await press('Assignment')
  // Makes the first opening fail: the exam may not start its timer while the words for page 2 are
  // lacking.
  line.failing = /get-words/
  await page.getByRole('button', { name: 'Homework' }).click()
  await expect(page.getByRole('alert')).toContainText('Please check your internet connection.')
  line.failing = undefined
  await page.getByRole('button', { name: 'Homework' }).click()
  await expect(page.getByRole('timer')).toBeVisible()
  // The timer is showing, so everything should have been fetched; page 2 must now open without any
  // connection.
  line.cut()
  await answer(page, 'the parrot')
  await press('Next')
  await expect(page.getByRole('button', { name: 'Slot 1' })).toBeVisible()
})

test("a learner finds a whole exam's result behind a cut", async ({ page, signIn, teacher }) => {
  const line = await lineOf(page)
  // Listening starts before the exam opens, so that the file cannot arrive unnoticed.
  const codeOfResult = page.waitForResponse('**/AssignmentSummaryReport*.js')
  const ExList = [flyingAnimals, askingPolitely]
  const assignmentID = await giveHomework(teacher, 'learner6', ExList, { isexam: true })
  await signIn('learner6')
  const { press } = handsOf(page, false)
  await openScreen(page, 'ex-content-page', { ExList, assignmentID, isExam: true, examTime: 600 })
  await answer(page, 'the parrot')
  await press('Next')
  // The result screen's code has to be there before the cut, since it could not be fetched
  // afterwards.
  await codeOfResult
  line.cut()
  await answer(page, 'Could I borrow a pen, please?')
  await press('Close', 'yes', 'done')
  await expect(page.getByText('Waiting for the connection')).toBeVisible()
  // Restored only once the waiting message was seen, which proves that the result was asked for
  // without a line.
  line.isCut = false
  // The try that began without a line is given up first.
  await expect(page.getByText('Your score is')).toContainText('2.00/2', { timeout: 30_000 })
})

test('an exam that is played to its end lacks no page, though one is broken and the line is down', async ({
  page,
  signIn,
  teacher,
}) => {
  // The sentence game comes without its sentences.
  await page.addInitScript(() => {
    const { parse } = JSON
    // Cuts from the first `{"sentence":` up to the next closing bracket, so
    // `[{"sentence":"A"},{"sentence":"B"}]` is parsed as `[]`. Other text passes unchanged. As an
    // init script it is in place before the page's own code parses anything.
    JSON.parse = (text: string, ...rest) => parse(String(text).replace(/\{"sentence":[^\]]*/, ''), ...rest) as unknown
  })
  const line = await lineOf(page)
  const target = await giveHomework(teacher, 'learner10', [flyingAnimals, lateAndHungry], { isexam: true })
  await signIn('learner10')
  const { press } = handsOf(page, false)
  await press('Assignment')
  await page.getByRole('button', { name: 'Homework' }).click()
  await expect(page.getByRole('timer')).toBeVisible()
  // Covers the first answer and the move to the broken page; it is lifted before Finish, so that
  // both attempts can still reach the server.
  line.failing = /^42/
  await answer(page, 'the parrot')
  await press('Next')
  await expect(page.getByText('This exercise cannot be played.')).toBeVisible()
  line.failing = undefined
  await press('Finish')
  // The answered exercise scores 1 and the broken one is on record as null, so no page is missing.
  // Polling allows for records that arrive late.
  await expect.poll(() => scoresOf(teacher, target)).toEqual([1, null])
})

test('an exam whose page did not come can be begun again, until anything else is on record', async ({
  page,
  signIn,
  teacher,
}) => {
  const line = await lineOf(page)
  const ExList = [farmAndClothes, flyingAnimals]
  const assignmentID = await giveHomework(teacher, 'learner6', ExList, { isexam: true })
  await signIn('learner6')
  const { press } = handsOf(page, false)
  line.failing = /get-words/
  // The first round leaves by the dashboard without an answer, the second opens the same exam
  // again, answers page 2 and finishes.
  for (const end of ['Dashboard', 'Finish']) {
    await openScreen(page, 'ex-content-page', { ExList, assignmentID, isExam: true, examTime: 600 })
    await expect(page.getByText('This exercise could not be loaded.')).toBeVisible()
    await press('Next')
    await expect(page.getByText('Page 2 of 2')).toBeVisible()
    // In the second round this also shows that leaving the first put nothing on record, which is
    // what allowed the exam to open again.
    expect(await scoresOf(teacher, assignmentID)).toEqual([])
    if (end === 'Finish') await answer(page, 'the parrot')
    await press(end)
  }
  // Now that something was answered, the page that did not come is recorded too, as null, ahead of
  // the answered one.
  await expect.poll(() => scoresOf(teacher, assignmentID)).toEqual([null, 1])
})

test('an exam ends with its time whatever the clock says, counts what was submitted, and cannot be opened again', async ({
  page,
  signIn,
  teacher,
}) => {
  // The limit is 90 seconds; the two runs of the clock below are 60 and 40, so the end falls
  // within the second.
  const target = await giveHomework(teacher, 'learner8', [flyingAnimals, askingPolitely], {
    isexam: true,
    estimated_time: 90,
  })
  // Has to come before the exam opens, so that its timer runs on the clock that the test controls.
  await page.clock.install()
  await signIn('learner8')
  await page.getByRole('button', { name: 'Assignment' }).click()
  await page.getByRole('button', { name: 'Homework' }).click()
  await page.getByRole('radio', { name: 'the parrot' }).click()
  // Sets the date back by an hour without letting time pass. If the exam measured its time by the
  // date, it would now last an hour longer.
  await page.clock.setSystemTime(Date.now() - 60 * 60_000)
  await page.getByRole('button', { name: 'Submit' }).click()
  await page.getByRole('button', { name: 'OK' }).click()
  // The steps until here take some seconds too.
  await page.clock.runFor(60_000)
  await expect(page.getByText('Your time is up!')).toBeHidden()
  // Together with the 60 before, 100 seconds have passed, which is more than the 90 allowed.
  await page.clock.runFor(40_000)
  await expect(page.getByText('Your time is up!')).toBeVisible()
  await page.getByRole('button', { name: 'done' }).click()

  // The time shown is the limit of 90 seconds, not the 100 that were run. Only the submitted
  // exercise counts, hence 1.00/1 and not 1.00/2.
  await expect(page.getByText('00:01:30')).toBeVisible()
  await expect(page.getByText('Your score is 1.00/1')).toBeVisible()
  const logs = await teacher.call('find', 'user-logs', { verb: 'attemptAssignment', target })
  expect(logs.data).toMatchObject([{ outcome: { genericScore: 1 } }])

  await page.getByRole('button', { name: 'Close' }).click()
  // The exam is still listed as pending, since its second exercise was never submitted, but
  // opening it only brings the refusal.
  await expectTabs(page, { Pending: 1 })
  await page.getByRole('listitem').click()
  await expect(page.getByText('You can not resume/ restart this exam.')).toBeVisible()
})
