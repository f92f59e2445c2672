/*
 * Follows a teacher's work from building a task, through assigning it, to what the learner meets
 * and what the server stores. Each test takes what it needs from the fixtures of Classroom: hands
 * on the teacher's page, hands on a learner's page, and direct calls that prepare records or read
 * them back without the screen. The shared title ties these together, as records and rows are
 * found by it. Several tests also take hold of the page's line, to lose answers, refuse requests
 * or hold them back at a chosen moment.
 */
import type { Assignment } from '@records/work/assignment'
import type { Task } from '@records/work/task'
import { askingPolitely } from '../../../server/demo/assets/choice/multiple-choice-asking-politely'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { theFinal } from '../../../server/demo/assets/recording/context-information-the-final'
import { atTheBookshop } from '../../../server/demo/assets/recording/recording-at-the-bookshop'
import { betterWords } from '../../../server/demo/assets/typing/thesaurus-better-words'
import { accessibilityFaults } from '../accessibility'
import { type Hands, handsOf } from '../exercises/hands'
import { giveHomework } from '../homework'
import { lineOf } from '../line'
import { expect, test as base } from '../school'
import { signedInCalls } from '../site-calls'
import { choose, field, openRow } from '../steps/screen'

interface Classroom {
  /** Of this test's task and assignment. */
  title: string
  teacher: Hands
  /** In a browser of their own, and in division V-B. */
  learner: Hands
  /**
   * Signed in as the same trainer as the page, but over a connection of its own, so it still works
   * while the page's line is cut.
   */
  calls: Awaited<ReturnType<typeof signedInCalls>>
}

/**
 * Playwright sets up a fixture only for a test that names it, so no learner's page is opened where
 * none is needed. What follows use is done after the test.
 */
const test = base.extend<Classroom>({
  // Made from the test's place in the file and the kind of device, so that no two tests here, nor
  // the touch and desktop runs of one test, find each other's records.
  title: ({ hasTouch }, use, { line }) => use(`Work ${line}${hasTouch ? 'p' : 'd'}`),
  teacher: async ({ page, hasTouch, signIn }, use) => {
    await signIn('trainer2')
    await use(handsOf(page, hasTouch))
  },
  learner: async ({ browser, hasTouch, signIn }, use) => {
    // A page made straight from the browser has its own cookies and storage, so this sign-in does
    // not disturb the teacher's.
    const page = await browser.newPage()
    await signIn('learner11', page)
    await use(handsOf(page, hasTouch))
    await page.close()
  },
  calls: async ({ server }, use) => {
    const calls = await signedInCalls(server, 'trainer2')
    await use(calls)
    calls.close()
  },
})

async function findRecord<Row>({ call }: Classroom['calls'], service: string, title: string) {
  // Takes the first record with that title and undefined if there is none, which the cast hides
  // from the compiler. The type Row is the caller's word and is not checked.
  return (await call('find', service, { title })).data[0] as Row
}

/** For today, and for all of V-B. */
async function fillAssignment({ page, press }: Hands, title: string, from = '00:00', to?: string) {
  await field(page, 'Name *').fill(title)
  // Midnight of today has passed at whatever hour the test runs.
  await page.getByRole('group', { name: 'Start Date' }).getByLabel('Time').fill(from)
  const end = page.getByRole('group', { name: 'End Date' })
  // Without a time given, the end keeps the one the form proposes; only the day is chosen.
  if (to) await end.getByLabel('Time').fill(to)
  await end.getByRole('button').click()
  await page.locator('.q-date__today').click()
  await page.getByRole('checkbox', { name: 'B', exact: true }).last().check()
  await press('All')
}

test('a task is built from two lessons, given to a class, played in its order, and then stays as it is', async ({
  title,
  teacher,
  learner,
  calls,
}) => {
  // In these tests a bare page and press are the teacher's; the learner's are always written with
  // their owner.
  const { page, press } = teacher
  await press('Task', 'Add New Task')
  await page.getByLabel('Task Name').fill(title)
  await press('Everyday English', 'In town', 'At the shop and at the station', atTheBookshop.asset_name)
  await press('Stories and messages', 'Whole texts', 'Say it better', theFinal.asset_name, betterWords.asset_name)
  expect(await accessibilityFaults(page)).toEqual([])
  await press('Next')
  // The list of assets before it may have been scrolled down. A heading out of sight would still
  // count as visible, so its place in the window is checked.
  await expect(page.getByRole('heading', { name: 'Create Task' })).toBeInViewport()

  const rows = page.getByRole('region', { name: 'Selected Assets' }).getByRole('listitem')
  // Chosen as bookshop, final, better words, the order becomes better words, bookshop, final. That
  // is why the second row, ticked for evaluation next, is the bookshop.
  await teacher.dragOnto(rows.last().locator('.handle'), rows.first().locator('.handle'))
  await expect(rows.first()).toContainText(betterWords.asset_name)
  await rows.nth(1).getByLabel('Evaluate').check()
  // YES goes straight on to an assignment for the new task; the next test answers NO and comes
  // back to the task.
  await press('Save', 'YES')
  // The tags are the words of the title. The uids must stand in the order after the dragging, not
  // in that of the choosing.
  expect(await findRecord(calls, 'tasks', title)).toMatchObject({
    estimated_time: 992,
    tags: { tags: title.split(' ') },
    data1: {
      exersices: [betterWords, atTheBookshop, theFinal].map(({ asset_uid }) => asset_uid),
      evaluationExe: [atTheBookshop.asset_uid],
    },
  })

  await fillAssignment(teacher, title)
  expect(await accessibilityFaults(page)).toEqual([])
  await press('Save', 'Ok')

  await learner.press('Assignment')
  await openRow(learner.page, title)
  // The exercise dragged to the top comes first, and the recording after it.
  await expect(learner.page.getByText('Write other words that mean nearly the same.')).toBeVisible()
  await learner.write('large', 'huge', 'glad', 'cheerful', 'quick')
  await learner.press('Submit (1 of 3)', 'OK', 'Next')
  await expect(learner.page.getByText('Record', { exact: true }).first()).toBeVisible()

  await press('Close', 'Task')
  await openRow(page, title)
  await press('Edit Task')
  await expect(page.getByText('Task already assigned; cannot be edited')).toBeVisible()

  // Two presses must still delete once: the logs below may hold a single delete.
  await teacher.pressTwice('Delete Task')
  await press('OK')
  await expect(page.getByRole('heading', { name: 'Tasks' })).toBeVisible()
  const { uid: target } = await findRecord<Task>(calls, 'tasks', title)
  // Logs can arrive after the heading is there, hence the repeated asking. The array must match in
  // length too, so an extra log would fail. The view is logged last, although the task was opened
  // before it was deleted.
  await expect
    .poll(async () => (await calls.call('find', 'user-logs', { verb: 'task', target, $sort: { id: 1 } })).data)
    .toMatchObject(['create', 'delete', 'view'].map((action) => ({ outcome: { action } })))
})

test('until somebody has begun, a task and its assignment can be changed, tried and taken back', async ({
  title,
  teacher,
  calls,
}) => {
  const { page, press } = teacher
  const product_uid = 'first-steps-in-english'
  // The librarian is in no class, like a learner who has left since.
  await giveHomework(calls, ['learner11', 'staff1'], [flyingAnimals, askingPolitely], { title }, { title, product_uid })
  await press('Task', 'Filter')
  // The blank at the end must not keep the search from finding the title.
  await page.getByRole('textbox', { name: 'Search' }).fill(`${title} `)
  await expect(page.getByRole('listitem')).toHaveCount(1)
  await openRow(page, title)
  await press('Edit Task')
  await page.getByLabel('Task Name').fill(`${title} in short`)
  await press('Next')
  await press('Save', 'NO')
  await expect(page.getByRole('button', { name: `${title} in short` })).toBeVisible()

  await press('Close', 'Assignment')
  // Only the task was renamed, so the assignment is still found by the old title.
  await openRow(page, title)
  // A teacher's trial must not count as a beginning, or the changes below would be refused.
  await press('Perform')
  await expect(page.getByText('Page 1 of 2')).toBeVisible()
  await press('Close')
  await openRow(page, title)
  await press('Edit Assignment')
  await page.getByLabel('Description').fill('For Monday')
  await press('Save', 'Ok')
  await openRow(page, title)
  await expect(page.getByText('For Monday')).toBeVisible()
  await expect(page.getByText('1:10 Mins')).toBeVisible()
  await press('Delete Assignment', 'OK')
  // First the list has to be back, since the title would also be hidden on a page that is still
  // loading.
  await expect(page.getByRole('button', { name: 'New Assignment' })).toBeVisible()
  await expect(page.getByRole('button', { name: title })).toBeHidden()
})

test('an exam must fit into its window, and is begun again only after the reset', async ({
  title,
  teacher,
  learner,
  calls,
}) => {
  const { page, press } = teacher
  const exersices = [flyingAnimals.asset_uid, askingPolitely.asset_uid]
  const task = {
    title,
    tasktype: 'assets',
    product_uid: 'listen-and-speak',
    data1: { exersices },
    estimated_time: 70,
  }
  await calls.call('create', 'tasks', task)
  await press('Task')
  await openRow(page, title)
  await press('Assign Task')
  await expect(page.getByRole('combobox', { name: 'Product' })).toHaveValue('Listen and Speak')
  // The name is left empty on purpose, and the window of one hour is exactly as long as the exam
  // entered below.
  await fillAssignment(teacher, '', '00:00', '01:00')
  await page.getByRole('switch', { name: 'E-Exam' }).click()
  await page.getByLabel('Time (in minutes)').fill('60')
  // Saving without a name puts the cursor into that field, so the title can simply be typed.
  await press('Save')
  await expect(field(page, 'Name *')).toBeFocused()
  await page.keyboard.type(title)
  // Scrolled away from the dates, so that the check below shows that Save brings the faulty field
  // back into sight.
  await page.getByLabel('Time (in minutes)').scrollIntoViewIfNeeded()
  await press('Save')
  const fault = page.getByText('Exam duration should be less than time window for exam')
  await expect(fault).toBeVisible()
  await expect(page.getByRole('group', { name: 'End Date' })).toBeInViewport()
  // On a phone it lies over the button until it has been read.
  await expect(fault).toBeHidden()
  // The exam has to be shorter than its window: 60 minutes in 60 are refused, 60 in 61 are
  // accepted.
  await page.getByRole('group', { name: 'End Date' }).getByLabel('Time').fill('01:01')
  await press('Save', 'Ok')
  const exam = await findRecord<Assignment>(calls, 'assignment', title)
  // The 60 minutes of the form are stored as 3600 seconds, and an exam allows a single attempt.
  expect(exam).toMatchObject({ isexam: true, estimated_time: 3600, defaults: { defaults: { noofattempts: 1 } } })

  await learner.press('Assignment')
  await openRow(learner.page, title)
  await learner.page.getByRole('radio', { name: 'the parrot' }).click()
  await learner.press('Submit', 'OK', 'Next')
  await expect(learner.page.getByText('Page 2 of 2')).toBeVisible()
  // Leaves on the second of two pages, so the exam is begun but not finished.
  await learner.press('Dashboard')
  await learner.page.waitForURL('**/#/dashboard')

  // The list of an assignment's tasks is no way round the rules.
  await learner.page.goto('/#/assi-list-stud')
  await learner.page.getByRole('listitem').filter({ hasText: title }).getByRole('button', { name: 'Tasks' }).click()
  await openRow(learner.page, title)
  await expect(learner.page.getByText('You can not resume/ restart this exam.')).toBeVisible()

  const line = await lineOf(page)
  // Loaded anew after lineOf, so that the connection it opens is one the line can disturb.
  await page.reload()
  await openRow(page, title)
  // The whole division has the exam, but only the learner who has begun it can be reset.
  await expect(page.getByRole('button', { name: 'reset' })).toHaveCount(1)
  // It is not sent again: by then the learner may have begun anew.
  line.losing = [/"remove","user-logs"/]
  await press('reset', 'YES')
  await expect(page.getByText('The line broke.')).toBeVisible()
  await press('OK')
  // The reset was carried out although its answer was lost, so there is nothing left to reset, and
  // the learner starts at the first page again.
  await expect(page.getByRole('button', { name: 'reset' })).toBeHidden()
  await openRow(learner.page, title)
  await expect(learner.page.getByText('Page 1 of 2')).toBeVisible()
})

test('a Save whose answer got lost with the line leaves one assignment, whoever sends it again; a deleted one stays so', async ({
  title,
  teacher,
  calls,
}) => {
  const { page, press } = teacher
  const data1 = { exersices: [flyingAnimals.asset_uid] }
  await calls.call('create', 'tasks', {
    title,
    tasktype: 'assets',
    product_uid: 'first-steps-in-english',
    data1,
    estimated_time: 70,
  })
  // Asks over the separate connection, so it tells what the server has stored even while the page
  // is cut off.
  const found = async () => (await calls.call('find', 'assignment', { title })).data as unknown as Assignment[]

  const line = await lineOf(page)
  await page.reload()
  await press('Assignment', 'New Assignment')
  await choose(page, 'Select Task', title)
  await fillAssignment(teacher, title)
  // The request gets through, but its answer is lost and the line stays down. The page therefore
  // cannot know that the assignment exists.
  Object.assign(line, { losing: [/"create","assignment"/], isCut: true })
  await press('Save')
  await expect(page.getByText('Waiting for the connection')).toBeVisible()
  await expect(page.getByText('Please look whether it was done before you do it again')).toBeVisible({
    timeout: 40_000,
  })
  expect(await found()).toHaveLength(1)
  line.isCut = false
  // The form keeps its entries after the message, so only the changes are filled in before it is
  // saved again.
  await press('OK')
  await field(page, 'Description').fill('For Monday')
  await field(page, 'Attempts').click()
  await page.keyboard.press('7')
  // Lost a second time, but now the line stays up. One record with the new description and 7
  // attempts shows that the second Save changed the first assignment and did not add another.
  line.losing = [/"create","assignment"/]
  await press('Save', 'Ok')
  expect(await found()).toMatchObject([{ description: 'For Monday', defaults: { defaults: { noofattempts: 7 } } }])

  await openRow(page, title)
  await press('Edit Assignment')
  // Deleted by other hands while the form is still open. The record stays findable with its mark,
  // and the Save must not take the mark away.
  await calls.call('patch', 'assignment', (await found())[0]?.id, { isDeleted: true })
  await field(page, 'Description').fill('For Tuesday')
  await press('Save')
  await expect(page.getByText('It has been deleted meanwhile')).toBeVisible()
  expect(await found()).toMatchObject([{ isDeleted: true }])
})

test('an assignment is not saved while it is unknown who is ticked, and goes to nobody whose class was unticked', async ({
  title,
  teacher,
  calls,
}) => {
  const { page, press } = teacher
  const task = { title, tasktype: 'assets', product_uid: 'first-steps-in-english', estimated_time: 70 }
  await calls.call('create', 'tasks', { ...task, data1: { exersices: [flyingAnimals.asset_uid] } })
  const line = await lineOf(page)
  await page.reload()
  await press('Assignment', 'New Assignment')
  await choose(page, 'Select Task', title)
  await fillAssignment(teacher, title)
  const division = (name: string) => page.getByRole('checkbox', { name, exact: true }).last()
  // From here on requests for learners fail, so the names in division A, ticked next, remain
  // unknown.
  line.failing = /"user-profile"/
  await division('B').uncheck()
  await division('A').check()
  await expect(page.getByText('Could not load the learners')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Save', exact: true })).toBeDisabled()

  line.failing = undefined
  // Now the learners of A are loaded, but none of them is ticked. The message after Save also
  // shows that those of B, ticked before, went with their division.
  await press('Try again')
  await press('Save')
  await expect(page.getByText('Select at least one learner to assign task')).toBeVisible()
})

test("a teacher's own film goes on after a cut, plays for a learner and leaves its record", async ({
  title,
  teacher,
  learner,
  calls,
}) => {
  const { page, press } = teacher
  const line = await lineOf(page)
  await page.reload()
  await press('Task', 'Add New Task')
  await choose(page, 'Task Type', 'Multi-Media')
  await page.getByLabel('Task Name').fill(title)
  await page.getByRole('textbox', { name: 'Instruction' }).fill('Watch the seed grow.')
  await choose(page, 'Media Type', 'Video')
  await page.locator('input[type=file]').setInputFiles('server/demo/media/video/from-seed-to-sunflower.mp4')
  // Matches every piece of the film that does not start at 0. The first piece passes and the
  // second waits, which keeps the display at 45 %.
  line.held = /"uploads".*"from":[1-9]/
  await press('Save')
  await expect(page.getByText('45 % sent')).toBeVisible()
  // Breaks the connection in the middle of the film, then lets the page connect again and the
  // remaining pieces through. The question answered with YES comes only when the task has been
  // saved.
  line.cut()
  line.isCut = false
  line.held = undefined
  await press('YES')
  await fillAssignment(teacher, title)
  await press('Save', 'Ok')

  await learner.press('Assignment')
  await openRow(learner.page, title)
  await learner.page.getByRole('button', { name: 'Play' }).click()
  // A time other than 0 shows that the film really runs, not only that its player is there.
  await expect(learner.page.locator('video')).not.toHaveJSProperty('currentTime', 0)
  await learner.press('Finish')
  await learner.page.getByRole('tab', { name: 'Completed' }).click()
  await expect(learner.page.getByRole('button', { name: title })).toBeVisible()

  const { uid: target } = await findRecord<Assignment>(calls, 'assignment', title)
  const { data } = await calls.call('find', 'user-logs', { verb: 'attemptAssignment', target })
  // Exactly one attempt is expected, with the full score for a film that was finished.
  expect(data).toMatchObject([{ outcome: { genericScore: 1, assetType: { value: 'MediaAssignment' } } }])
})
