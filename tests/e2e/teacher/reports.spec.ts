/*
 * Makes attempts with known scores and follows them through the report screens, their dialogs and
 * their CSV files. The tests on assignments first call worked, which gives the homework and sends
 * the attempts over direct calls, and only then sign in to the browser, so the expected marks can
 * be reckoned from the visits table. The last test sends a task and its log by itself. Reports
 * open on top of one another, so each way in is also walked back by pressing Close.
 */
import type { Page } from '@playwright/test'
import { demoAssets } from '../../../server/demo/assets/all'
import { askingPolitely } from '../../../server/demo/assets/choice/multiple-choice-asking-politely'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { foodFromTrees } from '../../../server/demo/assets/choice/multiple-choice-food-from-trees'
import { seedToSunflower } from '../../../server/demo/assets/choice/true-false-seed-to-sunflower'
import type { DemoAsset } from '../../../server/demo/assets/demo-asset'
import { outcomeOf } from '../../../server/demo/history/outcomes'
import { accessibilityFaults } from '../accessibility'
import { giveHomework } from '../homework'
import { openScreen } from '../open-screen'
import { expect, test } from '../school'
import { signedInCalls } from '../site-calls'
import { textOf } from '../steps/downloads'

/**
 * The exercise is its place in the list given to worked, counted from 0. The same place may come
 * more than once, which makes several attempts at one exercise.
 */
type Visits = [exercise: number, genericScore: number][]

/** Somebody gives exercises to learners, who attempt them; answers the assignment. */
async function worked(
  server: string,
  by: string,
  title: string,
  exercises: DemoAsset[],
  visits: Record<string, Visits>,
) {
  const teacher = await signedInCalls(server, by)
  // The keys of visits decide who gets the homework, so a learner with an empty list has the
  // assignment but no attempt.
  const target = await giveHomework(teacher, Object.keys(visits), exercises, { title })
  // The reports and the logs need the ids inside the stored record, and giveHomework answers only
  // its uid.
  const { data } = await teacher.call('find', 'assignment', { uid: target })
  const assignment = data[0] as unknown as { tasks: { tasks: string[] }; learners: { learners: string[] } }
  teacher.close()
  for (const [name, own] of Object.entries(visits)) {
    const learner = await signedInCalls(server, name)
    // Sent one after the other, so that the attempts are stored in the order of the table.
    for (const [place, genericScore] of own) {
      await learner.call('create', 'user-logs', {
        verb: 'attemptAssignment',
        target,
        context: { taskID: assignment.tasks.tasks[0], assetId: exercises[place]?.asset_uid },
        outcome: { ...outcomeOf(flyingAnimals, () => genericScore === 1), genericScore },
      })
    }
    learner.close()
  }
  return assignment
}

/**
 * Takes the first match, since Playwright refuses to click when a name fits several buttons.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click()
/**
 * Takes the last match, because the dialog opened latest comes last in the page; the first would
 * belong to a layer beneath it.
 */
const close = (page: Page) => page.getByRole('button', { name: 'Close', exact: true }).last().click()

async function downloadCsv(page: Page) {
  // The wait has to begin before the press, or a quick download could be over before anybody
  // listens for it.
  const [file] = await Promise.all([page.waitForEvent('download'), press(page, 'Download CSV')])
  return [file.suggestedFilename(), await textOf(file)]
}

async function chooseClass(page: Page, name: string) {
  await press(page, 'Select Class')
  // Exact, because V-B is also a part of IV-B.
  await page.getByRole('menuitem', { name, exact: true }).click()
}

test("a trainer goes from a learner's mark to one attempt, and back", async ({ page, server, signIn }, { testId }) => {
  const exercises = [flyingAnimals, foodFromTrees, askingPolitely, seedToSunflower]
  // learner9 gets 1 for the first exercise, from the second of two attempts, and 0.5 for the next.
  // That is 1.5 out of 4 exercises, or 37.5 %, with 2 of them attempted. learner10 attempts
  // nothing, so 2 of the 3 learners count as having attempted.
  const assignment = await worked(server, 'trainer2', testId, exercises, {
    learner9: [
      [0, 0],
      [1, 0.5],
      [0, 1],
    ],
    learner10: [],
    learner12: [[0, 0]],
  })
  await signIn('trainer2')
  await page.goto('/#/assignmentReport')
  await press(page, new RegExp(`${testId}.*Total learner: 3 Attempted by: 2`))
  await press(page, /Vihaan Bose/)
  await expect(page.getByText('Assignment not attempted')).toBeVisible()
  await expect(page.getByRole('listitem').first()).toHaveText(
    /Naina Thomas.*Std: V.*37\.50 %.*Total Assets: 4.*Attempted Assets:\s+2/,
  )
  await press(page, /Naina Thomas/)

  await expect(page.getByRole('button', { name: /Score: 1\.50:\s+37$/ })).toBeVisible()
  await press(page, flyingAnimals.asset_name)
  // The heading and the two attempts, with the wrong one first, as it was sent first.
  await expect(page.getByRole('row').filter({ visible: true })).toHaveText([/No\./, /0\.003$/, /1\.001$/])
  expect(await accessibilityFaults(page)).toEqual([])
  // Opens the second attempt by its number. Only that one may be shown, and its answers can no
  // longer be changed.
  await page.getByRole('button', { name: '2', exact: true }).click()
  await expect(page.getByText('Review and Score:')).toBeVisible()
  await expect(page.getByText(/Attempt : \d/)).toHaveCount(1)
  await expect(page.getByRole('radio', { name: 'the rabbit' })).toBeDisabled()
  // Each Close takes away one layer: first the attempt, then the analysis, until the list of
  // learners is back.
  await close(page)
  await expect(page.getByText('Analysis of the Assignment')).toBeVisible()
  await close(page)
  await expect(page.getByRole('button', { name: /Vihaan Bose/ })).toBeVisible()

  await page.reload()
  await expect(page.getByRole('heading', { name: 'Assignment Reports' })).toBeVisible()
  // The first id has to be that of learner9, the first key of the table, for only that learner has
  // 37.5 %.
  const learner = { id: assignment.learners.learners[0], uname: '' }
  await openScreen(page, 'studentAssignmentReport', { assignment, learner })
  await expect(page.getByRole('button', { name: /Score: 1\.5:\s+37\.5 %/ })).toBeVisible()
})

test('a learner searches for the own attempts, and a review comes back to its page', async ({ page, server, signIn }, {
  testId,
}) => {
  // Taken out and put back at the end, flyingAnimals becomes the eleventh exercise and lies on the
  // second page of the list. If closing the review went back to the first page, its button would
  // be missing in the last check.
  const exercises = [...demoAssets.filter((asset) => asset !== flyingAnimals).slice(0, 10), flyingAnimals]
  await worked(server, 'trainer2', testId, exercises, { learner11: exercises.map((_asset, place) => [place, 1]) })
  await signIn('learner11')
  await page.goto('/#/assignmentReport')
  await press(page, 'Filter Task')
  await page.getByRole('textbox').fill(testId)
  await page.keyboard.press('Enter')
  await expect(page.getByRole('listitem')).toHaveCount(1)
  await press(page, testId)
  await page.getByRole('button', { name: '2', exact: true }).click()
  await press(page, flyingAnimals.asset_name)
  await page.getByRole('row').last().click()
  await expect(page.getByText('Review and Score:')).toBeVisible()
  await close(page)
  await expect(page.getByRole('button', { name: flyingAnimals.asset_name }).first()).toBeVisible()
})

test.describe('on a desktop', () => {
  test.skip(({ isMobile }) => isMobile, 'A phone has no buttons for these')

  test('the heat map, the leader board and their files tell the same', async ({ page, server, signIn }) => {
    // Of two exercises, learner4 has 1 and nothing, which is 50 %, and learner5 has 0.5 and 0,
    // which is 25 %. The class average is therefore 37.5 %.
    await worked(server, 'incharge', 'Unit 3 test', [flyingAnimals, foodFromTrees], {
      learner4: [[0, 1]],
      learner5: [
        [0, 0.5],
        [1, 0],
      ],
    })
    await signIn('incharge')
    await page.goto('/#/assignmentReport')
    await press(page, /Unit 3 test/)
    await expect(page.getByRole('listitem')).toHaveCount(2)
    // Completed means that every exercise was attempted, not that it was right: the 0 counts, the
    // missing attempt leaves Kabir Bhatt pending.
    expect(await downloadCsv(page)).toEqual([
      'Unit_3_test_assignment_overview.csv',
      'Student Name,Status\nKabir Bhatt,Pending\nIshita Ghosh,Completed\n',
    ])
    await press(page, 'Leader Board')
    await expect(page.getByRole('listitem')).toHaveText([/1\s*Kabir Bhatt.*50\.0%/, /2\s*Ishita Ghosh.*25\.0%/])
    await close(page)

    await press(page, 'Heatmap')
    await chooseClass(page, 'IV-B')
    await expect(page.getByText('37.50%')).toBeVisible()
    expect(await accessibilityFaults(page)).toEqual([])
    // An exercise without an attempt is written as NA, one with a score of 0 as 0. The 0.75 for Q1
    // is the mean of 1 and 0.5, and blanks in the title become underscores in the file name.
    expect(await downloadCsv(page)).toEqual([
      'Class_IV-B-Unit_3_test-ClasswiseAssignmentReport.csv',
      'Student Name,Q1,Q2,Total,Percentage(%)\nKabir Bhatt,1,NA,1,50.00\nIshita Ghosh,0.5,0,0.5,25.00\nAverage,0.75,0,0.75,37.50\n',
    ])
    await press(page, 'Q2: Not Attempted')
    await expect(page.getByText('Question not attempted')).toBeVisible()
    // The right button shows the question itself, while a plain press on a learner's cell, as
    // below, lists that learner's attempts.
    await page.getByRole('button', { name: 'Q1: 75 %' }).click({ button: 'right' })
    await expect(page.getByRole('dialog', { name: 'Q1' })).toContainText('the parrot')
    await close(page)
    await press(page, 'Q1: 50 %')
    await page.getByRole('dialog', { name: 'Ishita Ghosh - Q1' }).getByRole('row').last().click()
    await expect(page.getByText('Review and Score:')).toBeVisible()
    await close(page)
    await expect(page.getByText('37.50%')).toBeVisible()
  })

  test("a class's usage leads to one learner's, and by the class report to an attempt and back", async ({
    page,
    server,
    signIn,
  }) => {
    await worked(server, 'trainer2', 'Unit 4 test', [askingPolitely], { learner12: [[0, 1]] })
    await signIn('trainer2')
    await page.goto('/#/classwiseLearnersReport')
    await chooseClass(page, 'V-B')
    await press(page, 'View Tenzin Lama')
    await expect(page.getByRole('heading', { name: "Tenzin Lama's Usage Report" })).toBeVisible()
    await close(page)
    await expect(page.getByRole('cell', { name: 'Sara Fernandes', exact: true })).toBeVisible()
    // The dates and the usage depend on the day of the run and on the demo data, so only their
    // shape is checked.
    expect(await downloadCsv(page)).toEqual([
      expect.stringMatching(/^01-\w{3}-\d\d_to_.*_Class_V-B\.csv$/),
      expect.stringMatching(
        /^Student Name,Total Assignments,Attempted Assignments,Usage\[HH:MM]\nVihaan Bose,\d+,\d+,\d\d:\d\d\n/,
      ),
    ])

    await press(page, 'Assignments of the class')
    await press(page, /Tenzin Lama/)
    await press(page, 'Unit 4 test')
    await press(page, askingPolitely.asset_name)
    await page.getByRole('button', { name: '1', exact: true }).click()
    await expect(page.getByText('Review and Score:')).toBeVisible()
    // The way back in reverse order. Waiting for each heading keeps the next Close from hitting a
    // layer that is just going away.
    for (const name of ['Report: Unit 4 test', 'Name: Tenzin Lama', 'Class: V-B']) {
      await close(page)
      await expect(page.getByRole('heading', { name })).toBeVisible()
    }
  })

  test("a calendar's day opens the teachers' work of that day, once", async ({ page, server, signIn }) => {
    const trainer = await signedInCalls(server, 'trainer2')
    // The tags in the title must appear as plain characters, so the row is looked for with them
    // further down.
    const { uid } = await trainer.call('create', 'tasks', {
      title: '<b>Hard</b> words',
      tasktype: 'assets',
      data1: { exersices: [flyingAnimals.asset_uid] },
      estimated_time: 60,
    })
    // 3,725,000 milliseconds are 3,725 seconds, which the day's list shows as 62:05 minutes and
    // the file as one hour and some minutes.
    await trainer.call('create', 'user-logs', {
      verb: 'task',
      target: uid,
      outcome: { action: 'create', duration: 3_725_000 },
    })
    trainer.close()

    await signIn('incharge')
    const board = page.getByRole('region', { name: "Trainers' Leader Board" })
    // The pattern for the row takes 60.00 up to 999.99, so the 62 minutes logged above are enough
    // by themselves.
    await board.getByText('Values').click()
    // At least this hour, beside what the demo school has of this month.
    await expect(board.getByRole('row', { name: /^Joseph \S+ ([6-9]|\d\d)\d\.\d\d / })).toBeVisible()
    // The Swedish format gives year, month and day with hyphens, in local time. An ISO string
    // would be in UTC and could name another day around midnight.
    await page.evaluate(() => localStorage.setItem('detailedDate', new Date().toLocaleDateString('sv-SE')))
    await page.goto('/#/teacherReport')
    await page.getByRole('dialog', { name: '(All trainers)' }).getByRole('tab', { name: 'Task' }).click()
    await expect(page.getByRole('row', { name: '<b>Hard</b> words 62:05 m' })).toBeVisible()
    await close(page)
    await press(page, 'Filter')
    await press(page, /^go$/)
    await expect(page.getByRole('heading', { name: / \| Joseph Pereira.*'s Report/ })).toBeVisible()
    expect((await downloadCsv(page))[1]).toMatch(/\nJoseph Pereira,01:\d\d:\d\d,/)
    // The stored day has opened its dialog once already; after the filter it must not come up
    // again.
    await expect(page.getByRole('dialog')).toBeHidden()
    expect(await accessibilityFaults(page)).toEqual([])

    // What would still scroll would be missing on paper.
    await page.emulateMedia({ media: 'print' })
    expect(await page.locator('#app').evaluate((app) => app.scrollHeight - app.clientHeight)).toBe(0)
  })
})
