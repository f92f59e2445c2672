/*
 * These tests cover the teacher's evaluation of handed-in work, from the list of waiting learners
 * to the record that is stored. `homework` sets one exercise for `learner3` and returns two
 * helpers: `handIn` stores an attempt without the learner's screen, and `logs` reads back what the
 * server keeps. The teacher then plays, rates and saves in the browser, and the stored outcome is
 * compared with what was handed in. The last test needs no homework of its own: it evaluates work
 * that the demo school already holds, with one learner for each width.
 */
import type { AttemptLog, BookOutcome } from '@records/work/user-log'
import { lostKite } from '../../../server/demo/assets/books/the-lost-kite'
import type { DemoAsset } from '../../../server/demo/assets/demo-asset'
import { rooftopGardenReading } from '../../../server/demo/assets/recording/recording-rooftop-garden'
import { telephoneMessage } from '../../../server/demo/assets/typing/dictation-telephone-message'
import { accessibilityFaults } from '../accessibility'
import { handsOf } from '../exercises/hands'
import { giveHomework } from '../homework'
import { openScreen } from '../open-screen'
import { expect, test } from '../school'
import { signedInCalls } from '../site-calls'
import { goTo, hear, rate, row, save } from '../steps/evaluation'

/** The teacher sets an exercise that she will evaluate herself. */
async function homework(server: string, title: string, exercise: DemoAsset) {
  const teacher = await signedInCalls(server, 'trainer1')
  const data1 = { exersices: [exercise.asset_uid], evaluationExe: [exercise.asset_uid] }
  const target = await giveHomework(teacher, 'learner3', [exercise], { title }, { data1 })
  const { data } = await teacher.call('find', 'assignment', { uid: target })
  teacher.close()
  // An attempt has to name the task inside the homework, and with one exercise set, the first task
  // is the one.
  const [taskID] = (data[0] as unknown as { tasks: { tasks: string[] } }).tasks.tasks

  // Hands in one attempt over a connection of its own and returns the id of its log. `pending`
  // leaves the score to the teacher.
  async function handIn(ans: unknown[]) {
    const learner = await signedInCalls(server, 'learner3')
    const assetType = { group: 'practice', value: exercise.content.content.info.asset_type_alias }
    const outcome = { userAnswer: [{ ans }], isEvaluated: 'pending', duration: 900, assetType }
    const context = { taskID, assetId: exercise.asset_uid }
    const { id } = await learner.call('create', 'user-logs', { verb: 'attemptAssignment', target, context, outcome })
    learner.close()
    return id
  }

  // Signs in anew for each reading, which lets it be polled, and closes the connection even if the
  // call fails. Pass `evaluateAssignment` to get the records of evaluations instead of the
  // attempts.
  async function logs(verb = 'attemptAssignment') {
    const { call, close } = await signedInCalls(server, 'trainer1')
    return (await call('find', 'user-logs', { verb, target }).finally(close)).data as unknown as AttemptLog[]
  }
  return { handIn, logs }
}

test.describe('in one width', () => {
  test.skip(({ hasTouch }) => hasTouch, 'The width does not matter')

  test('a learner records, the teacher hears, rates and answers', async ({ page, server, signIn, browser }, {
    testId,
  }) => {
    const { logs } = await homework(server, testId, rooftopGardenReading)
    // A page made by the browser itself has its own cookies and storage, so learner and teacher
    // can be signed in side by side.
    const home = await browser.newPage()
    const learner = handsOf(home, false)
    await signIn('learner3', home)
    await home.getByRole('button', { name: 'Assignment' }).first().click()
    await home.getByRole('button', { name: testId }).click()
    const sentences = learner.main.getByRole('group', { name: 'Select Sentence' }).locator('> button')
    for (const place of [0, 1, 2]) {
      await sentences.nth(place).click()
      await learner.press('Play')
      await learner.speak()
    }
    await learner.press('Submit')
    for (const place of [0, 1, 2]) {
      await sentences.nth(place).click()
      await learner.main.getByRole('radio').last().click()
    }
    await learner.press('Finish')
    // The attempt must have arrived before the learner's page is closed, or it could be lost with
    // it.
    await expect.poll(logs).toHaveLength(1)
    await home.close()
    const [{ outcome: sent }] = (await logs()) as [AttemptLog]

    await signIn('trainer1')
    await goTo(page, testId, 'The rooftop garden: read aloud', 'Zoya Shaikh RollNo: 3 Std: IV Div: A')
    await expect(page.getByText('Zoya Shaikh | IV - A')).toBeVisible()
    // A picture that failed to load has a natural width of 0, so being visible would not be proof
    // enough.
    await expect(page.getByAltText('Picture')).not.toHaveJSProperty('naturalWidth', 0)
    await page.getByRole('button', { name: 'Sound', exact: true }).first().click()
    await expect(page.getByRole('button', { name: 'Pause', exact: true })).toBeVisible()
    const fetched: string[] = []
    // Listening starts only now, so that just the uploads fetched for the three answers are
    // counted.
    page.on('request', (request) => void (/userUploadedData/.test(request.url()) && fetched.push(request.url())))
    const heard = []
    for (const [place, label] of ['Good', 'Average', 'Perfect'].entries()) {
      // Each id goes into an array of its own, because the stored answer has that shape, with one
      // list for each sentence.
      heard.push([await hear(page, `Play answer ${place + 1}`)])
      await rate(page, `answer ${place + 1}`, label)
    }
    expect(heard).toEqual(sent.userAnswer?.[0]?.ans)
    // For the ear and for the wave at once.
    expect(fetched).toHaveLength(3)
    // The blanks and the line break around the text are there to be trimmed; the stored comment is
    // "Well read." alone.
    await page.getByPlaceholder('Comment here').fill('  Well read.\n')
    await page.getByRole('button', { name: 'Recording', exact: true }).click()
    await expect(page.getByRole('button', { name: 'Stop recording' })).toBeVisible()
    await page.waitForTimeout(500)
    // The comment is still being spoken.
    await page.getByRole('button', { name: 'Save' }).dblclick()
    await expect(page.getByText('Evaluation Complete')).toBeVisible()
    await expect(page.getByText('No assignments pending for evaluation')).toBeVisible()

    const [{ outcome }] = (await logs()) as [AttemptLog]
    // Spreading `sent` first demands that whatever the evaluation does not name stays as the
    // learner handed it in. The score is written out as floating point gives it: 2.4 / 3 is
    // 0.7999999999999999, not 0.8.
    expect(outcome).toEqual({
      ...sent,
      isEvaluated: 'complete',
      genericScore: 0.7999999999999999,
      teacherEval: ['good', 'average', 'perfect'],
      comments: 'Well read.',
      teacherRec: expect.any(String),
    })
    const comment = `/media/userUploadedData/${outcome.teacherRec}`
    // `play` rejects if the file cannot be fetched or decoded, which would fail the test, so this
    // proves that the spoken comment was stored as a playable sound.
    await page.evaluate((address) => new Audio(address).play(), comment)
    const [evaluation, ...more] = await logs('evaluateAssignment')
    // Save was pressed twice, yet only one evaluation may be recorded.
    expect(more).toEqual([])
    expect(evaluation?.outcome).toMatchObject({
      oldValue: { outcome: sent },
      newValue: { outcome: { ...outcome, duration: expect.any(Number) } },
    })
  })

  test('a learner is listed until every attempt is saved, the newest first', async ({ page, server, signIn }, {
    testId,
  }) => {
    const { handIn } = await homework(server, testId, telephoneMessage)
    // Each attempt is awaited before the next is handed in, which fixes their order for the check
    // below.
    for (const typed of ['first try', 'second try', 'third try']) await handIn([[typed], [''], ['ring us']])
    await signIn('trainer1')
    await goTo(page, testId, telephoneMessage.asset_name)
    // After the first and second save the learner must still be listed, or her row could not be
    // pressed again. Only the third save empties the list.
    for (const typed of ['third try', 'second try', 'first try']) {
      await row(page, 'Zoya').click()
      await expect(page.getByText(typed)).toBeVisible()
      await save(page)
    }
    await expect(page.getByText('No assignments pending for evaluation')).toBeVisible()
  })

  test('an attempt that is open in two windows keeps its first evaluation', async ({ page, browser, server, signIn }, {
    testId,
  }) => {
    const { handIn, logs } = await homework(server, testId, telephoneMessage)
    await handIn([['ring me'], [''], ['']])
    const later = await browser.newPage()
    // Both windows open the attempt before either saves, since a saved attempt would no longer be
    // offered to the second.
    for (const window of [page, later]) {
      await signIn('trainer1', window)
      await goTo(window, testId, telephoneMessage.asset_name, 'Zoya')
    }
    await page.getByPlaceholder('Comment here').fill('Well heard.')
    await save(page)
    await expect(page.getByText('Evaluation Complete')).toBeVisible()

    await later.getByPlaceholder('Comment here').fill('Listen again.')
    await save(later)
    // The late save is refused, but the teacher's text stays in its field. On the server the first
    // comment stands, with a single record of an evaluation.
    await expect(later.getByText('It has been evaluated meanwhile')).toBeVisible()
    await expect(later.getByPlaceholder('Comment here')).toHaveValue('Listen again.')
    expect(await logs()).toMatchObject([{ outcome: { comments: 'Well heard.' } }])
    expect(await logs('evaluateAssignment')).toHaveLength(1)
  })

  test("a trainer is not shown another's waiting work", async ({ page, signIn }) => {
    await signIn('trainer2')
    await page.getByRole('button', { name: 'Evaluate', exact: true }).click()
    await expect(page.getByText('No Assignments Pending for Evaluation')).toBeVisible()
  })

  test('a page of a book is heard, seen and scored as itself', async ({ page, server, signIn }, { testId }) => {
    const { call, close } = await signedInCalls(server, 'trainer1')
    const readings = await call('find', 'user-logs', {
      verb: 'readBook',
      context: { assetId: lostKite.asset_uid },
      $sort: { id: 1 },
    })
    close()
    // The pages of a reading that the demo school already holds serve as the answer, so their
    // recordings exist on the server.
    const { pagesRecord } = (readings.data[0] as unknown as { outcome: BookOutcome }).outcome
    const { handIn, logs } = await homework(server, testId, lostKite)
    const userLogId = await handIn(pagesRecord)

    // Page 5 is to be read aloud too, and was not.
    const content = structuredClone(lostKite.content)
    // The content was cloned, so the changes below do not reach the demo book that other tests
    // share.
    const { options } = content.content.epage
    const [{ book }] = options.content as [{ book: { pages: object[] } }]
    // Pages count from 1 and the array from 0, so index 4 is page 5.
    book.pages[4] = { ...book.pages[4], controls: { record: 'true' } }
    options.user_answer = pagesRecord.map(({ recordedAudio }) => recordedAudio ?? '')
    await signIn('trainer1')
    // The screen is opened directly with the state that it works from, because the changed book
    // exists only in this test. `userLogId` ties the evaluation to the attempt handed in above.
    await openScreen(page, 'evaluateExContentPage', { ExList: [{ content }], userLogId, pageData: {}, uname: 'Zoya' })

    await expect(page.getByRole('heading', { level: 2 })).toHaveText(['Page 2', 'Page 5', 'Page 7'])
    expect(await hear(page, 'Play page 7')).toBe(pagesRecord[6]?.recordedAudio)
    await rate(page, 'page 2', 'Good')
    await page.getByRole('button', { name: 'View page 7' }).click()
    await expect(page.getByRole('group', { name: 'Page 7' })).toBeInViewport()
    await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
    await rate(page, 'page 7', 'Good')
    await save(page)
    await expect(page.getByText('Evaluation Complete')).toBeVisible()

    const [{ outcome }] = (await logs()) as [AttemptLog]
    // Pages 2 and 7 were rated good, worth 0.8 each, and the unread page 5 counts as 0: 1.6 / 3 is
    // 0.5333333333333333. The lists keep a place for each of the eight pages, so the ratings stand
    // at indexes 1 and 6.
    expect(outcome).toMatchObject({
      genericScore: 0.5333333333333333,
      teacherEval: [null, 'good', null, null, null, null, 'good', null],
      userAnswer: [{ ans: [0, 0.8, 0, 0, 0, 0, 0.8, 0].map((score) => ({ score })) }],
    })
  })
})

test('phrases, words, a reading and a note are heard and rated', async ({ page, server, signIn, hasTouch }) => {
  // Each width has its own learner of the demo school.
  const [learner, name] = hasTouch ? ['learner6', 'Arjun'] : ['learner5', 'Ishita']
  // Each entry gives the exercise, the part to play and rate, and the ratings expected afterwards.
  // These follow the shape of the answers: rating "answer 2" gives `[null, 'good']`, with the
  // first place left unrated.
  const work = [
    ['The final in the rain', 'the phrase', [null, null, 'good']],
    [
      'Say it clearly',
      'RAIN',
      [
        ['', ''],
        ['', '', 'good'],
      ],
    ],
    ['The first rain', 'the reading', ['good']],
    ['My best day', 'answer 2', [null, 'good']],
  ] as const
  const { call, close } = await signedInCalls(server, learner)
  await signIn('trainer1')
  for (const [exercise, of, teacherEval] of work) {
    await goTo(page, 'Speak up, write it down', exercise, name)
    if (of === 'the phrase') await page.getByRole('button', { name: 'turned up' }).click()
    // The id is kept for the comparison at the end. The answers are nested differently in each
    // exercise, so there they are turned into text and the last id of 32 characters is taken.
    const heard = await hear(page, `Play ${of}`)
    await rate(page, of, 'Good')
    expect(await accessibilityFaults(page)).toEqual([])
    if (of === 'the phrase') await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
    await save(page)
    // The log is read only after the screen has moved on, so that the save is done by then.
    await page.waitForURL('**/evaluateTaskAssetsLearner')

    const { data } = await call('find', 'user-logs', { verb: 'attemptAssignment', $sort: { updatedAt: -1 }, $limit: 1 })
    const [{ outcome }] = data as unknown as [AttemptLog]
    expect(outcome.teacherEval).toEqual(teacherEval)
    // Each time it was the last recording.
    expect(
      JSON.stringify(outcome.userAnswer?.[0]?.ans)
        .match(/[\w-]{32}/g)
        ?.pop(),
    ).toBe(heard)
  }
  close()
})
