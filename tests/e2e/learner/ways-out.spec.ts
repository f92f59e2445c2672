/*
 * Leaves an exercise, a book or a lesson by every road in the tables below, and checks that the
 * work done there is recorded once. The upload of a recording is held back on the line while the
 * learner leaves, and released after the page has said that it is being sent, so the leaving
 * surely falls within the sending. `open` gives the homework, opens the screen and returns the
 * function that reads the records. The last tests cut the connection or withhold a script during
 * an exam.
 */
import type { Page } from '@playwright/test'
import type { BookOutcome, Verb } from '@records/work/user-log'
import type { DemoAsset } from '../../../server/demo/assets/demo-asset'
import { lostKite } from '../../../server/demo/assets/books/the-lost-kite'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { firstRain } from '../../../server/demo/assets/read-along/read-along-the-first-rain'
import { atTheBookshop } from '../../../server/demo/assets/recording/recording-at-the-bookshop'
import { handsOf } from '../exercises/hands'
import { leafTo } from '../exercises/recipes/book'
import { giveHomework } from '../homework'
import { lineOf } from '../line'
import { openScreen } from '../open-screen'
import { expect, test } from '../school'
import { signedInCalls } from '../site-calls'

test.skip(({ hasTouch }) => hasTouch, 'The width does not matter')

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

/** Every way off a page that is open to a learner while an answer is on its way. */
const roads: Record<string, (page: Page) => Promise<unknown>> = {
  // The button is looked for within one region, and the number 2 is then chosen from what it
  // opens.
  async 'Go To'(page) {
    await page.getByRole('region', { name: 'Instruction' }).getByRole('button', { name: 'Go To' }).click()
    await press(page, '2')
  },
  Close: (page) => press(page, 'Close'),
  Home: (page) => press(page, 'Dashboard'),
  'the browser’s Back': (page) => page.goBack(),
  async Logout(page) {
    await press(page, 'Profile and Logout')
    await page.getByText('Logout').click()
  },
}

/**
 * An exam ends by its clock, where waiting is enough, or by Close, which asks for a confirmation.
 */
const endsOfExam: Record<string, (page: Page) => Promise<unknown>> = {
  'the end of its time': (page) => expect(page.getByText('Your time is up!')).toBeVisible(),
  async 'a stop'(page) {
    await press(page, 'Close')
    await press(page, 'yes')
  },
}

/**
 * Matches the message that uploads a recording, so that this one can be held while others pass.
 */
const RECORDING = /"create","uploads"/

/** A learner opens an exercise, perhaps among others; answers what the school has on record of it. */
async function open(page: Page, server: string, ExList: [DemoAsset, ...DemoAsset[]], examTime?: number) {
  // The type asks for at least one exercise. The first is the one under test, and the others give
  // Next and "Go To" a destination.
  const [exercise] = ExList
  // Giving a time is what makes it an exam; a time of 0 would count as one too.
  const isExam = examTime !== undefined
  const teacher = await signedInCalls(server, 'incharge')
  // The teacher's connection is needed as long as records are read, so it ends with the page.
  page.on('close', teacher.close)
  const assignmentID = await giveHomework(teacher, 'learner4', ExList, { isexam: isExam })
  await page.goto('/#/dashboard')
  const evaluationExe = [exercise.asset_uid]
  await openScreen(page, 'ex-content-page', { ExList, assignmentID, evaluationExe, isExam, examTime })
  return async (verb: Verb) => {
    // Bound to this homework and to the first exercise, so records of the others are not counted.
    const query = { verb, target: assignmentID, context: { assetId: exercise.asset_uid } }
    return (await teacher.call('find', 'user-logs', query)).data as unknown as { outcome: BookOutcome }[]
  }
}

for (const [road, leave] of Object.entries({ ...roads, ...endsOfExam })) {
  test(`an answer under way counts once, though the learner leaves by ${road}`, async ({ page, server, signIn }) => {
    const line = await lineOf(page)
    // The hold is set before anything is recorded, so no upload can slip through.
    line.held = RECORDING
    await signIn('learner4')
    // The 15 seconds must suffice for speaking and submitting, yet run out while the test waits.
    // The other roads get no time and so no exam.
    const records = await open(page, server, [atTheBookshop, flyingAnimals], road in endsOfExam ? 15 : undefined)
    await handsOf(page, false).speak(0)
    // The second recording is still running when Submit is pressed, and has to be ended and sent
    // as part of the answer.
    await page.getByText('Record', { exact: true }).nth(1).click()
    await expect(page.getByText('Stop', { exact: true })).toBeVisible()
    await press(page, 'Submit')
    await leave(page)
    if (road in endsOfExam) await press(page, 'done')
    await expect(page.getByText('Your recording is being sent')).toBeVisible()
    line.release()
    await expect(page.getByText('Answer sent for evaluation.')).toBeVisible()
    await expect(page.getByText('Your recording is being sent')).toBeHidden()
    await expect.poll(() => records('attemptAssignment')).toHaveLength(1)
  })
}

for (const [road, leave] of Object.entries({ ...roads, Next: (page: Page) => press(page, 'Next') })) {
  test(`a book keeps the page that is being read when the learner leaves by ${road}`, async ({
    page,
    server,
    signIn,
  }) => {
    const line = await lineOf(page)
    line.held = RECORDING
    await signIn('learner4')
    const hands = handsOf(page, false)
    const records = await open(page, server, [lostKite, flyingAnimals])
    await leafTo(hands, 2)
    await hands.press('Recording')
    await expect(page.getByRole('button', { name: 'Stop recording' })).toBeVisible()
    // Nobody has stopped the recording, so leaving has to end it and keep it.
    await leave(page)
    await expect(page.getByText('Your recording is being sent')).toBeVisible()
    line.release()
    // Pages without a recording add nothing to the list. While there is no record yet the result
    // is undefined, which fails the length check and makes the poll ask again.
    const recorded = async () =>
      (await records('readBook'))[0]?.outcome.pagesRecord.flatMap(({ recordedAudio }) => recordedAudio ?? [])
    await expect.poll(recorded).toHaveLength(1)
    // Leaving halfway counts as reading, not as an attempt at the assignment.
    expect(await records('attemptAssignment')).toEqual([])
  })
}

test('the time of a lesson that a teacher shows counts once, whichever way she leaves it', async ({
  page,
  context,
  server,
  signIn,
}) => {
  await signIn('trainer2')
  const school = await signedInCalls(server, 'incharge')
  const { uid: actor, close } = await signedInCalls(server, 'trainer2')
  close()
  const query = { actor, verb: 'courseView', context: { assetId: flyingAnimals.asset_uid } }
  // Turns each record into whether it lasted at least a second, as exact durations differ from run
  // to run.
  const times = async () => {
    const { data } = await school.call('find', 'user-logs', query)
    return (data as unknown as { outcome: { duration: number } }[]).map(({ outcome }) => outcome.duration >= 1000)
  }
  // Starts from the records that exist already, so the test needs no empty school.
  const expected = await times()

  // Logout is taken out to be put last, because it ends the session that the other ways rely on.
  const { Logout, ...others } = roads
  const reload = (tab: Page) => tab.reload()
  // With `runBeforeUnload`, the call does not wait until the tab is closed, so the event is
  // awaited along with it.
  const shut = (tab: Page) => Promise.all([tab.waitForEvent('close'), tab.close({ runBeforeUnload: true })])
  for (const leave of [...Object.values(others), reload, shut, Logout]) {
    // After `shut` the page is gone, and the next way gets a new tab of the same context, which is
    // still signed in.
    const tab = page.isClosed() ? await context.newPage() : page
    await tab.goto('/#/dashboard')
    await expect(tab.getByText('Main Menu')).toBeVisible()
    await openScreen(tab, 'ex-content-page', { ExList: [flyingAnimals, lostKite] })
    await expect(tab.getByText('Page 1 of 2')).toBeVisible()
    await tab.waitForTimeout(1000)
    await leave?.(tab)
    // One more record is due for each way. After `shut` the check is left out, but the entry stays
    // in the list, so the round with Logout checks both.
    expected.push(true)
    if (!tab.isClosed()) await expect.poll(times).toEqual(expected)
  }
  school.close()
})

test('a reading that Finish could not send is handed in once, at the end of the time that runs on', async ({
  page,
  server,
  signIn,
}) => {
  const line = await lineOf(page)
  // The clock is installed before the exam is opened, so that its countdown can be moved on later.
  await page.clock.install()
  await signIn('learner4')
  const records = await open(page, server, [firstRain], 65)
  await press(page, 'Record')
  await expect(page.getByText('Stop', { exact: true })).toBeVisible()
  // Cut while the recording runs, so that Finish meets a dead line.
  line.cut()
  await press(page, 'Finish')
  await expect(page.getByText('Your recording is being sent')).toBeVisible()
  await page.clock.runFor(20_000)
  await expect(page.getByText('Your recording could not be sent.')).toBeVisible()
  await page.clock.runFor(20_000)
  await expect(page.getByText('please press Finish again')).toBeVisible()
  line.isCut = false
  // Of the 65 seconds, 40 were skipped above, so at most 25 are left. They run out by themselves
  // within the 30 seconds allowed.
  await expect(page.getByText('Your time is up!')).toBeVisible({ timeout: 30_000 })
  await press(page, 'done')
  // Finish failed and the end of the time sent the reading again; still there must be exactly one
  // record.
  await expect.poll(() => records('attemptAssignment')).toMatchObject([{ outcome: { isEvaluated: 'pending' } }])
})

test('a script that is missing does not end an exam', async ({ page, server, signIn }) => {
  // A page that has just been loaded would not be loaded again.
  await page.addInitScript(() => {
    const now = performance.now.bind(performance)
    performance.now = () => now() + 60_000
  })
  await page.route('**/wavesurfer*', (route) => route.abort())
  await signIn('learner4')
  await open(page, server, [atTheBookshop], 600)
  // The wait for the failed request starts together with the speaking, so the failure cannot come
  // before anyone listens.
  await Promise.all([page.waitForEvent('requestfailed'), handsOf(page, false).speak(0)])
  await page.getByRole('main').getByRole('button', { name: 'Play', exact: true }).click()
  // The recording can be played without the script, and the visible clock shows that the exam goes
  // on.
  await expect(page.getByRole('timer')).toBeVisible()
})
