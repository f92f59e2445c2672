/*
 * These two end-to-end tests deal with a browser that is left and then used again. In the first,
 * an answer waits on a cut line while the same learner finishes the homework over a second
 * connection, and the late answer must not undo that. In the second, a teacher signs out after
 * visiting an evaluation screen, and the browser history must not bring that screen back. Both
 * talk to the server directly for whatever happens away from the browser, and use `testId` as the
 * homework's title to find it again.
 */
import type { Assignment } from '@records/work/assignment'
import { askingPolitely } from '../../../server/demo/assets/choice/multiple-choice-asking-politely'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { rooftopGardenReading } from '../../../server/demo/assets/recording/recording-rooftop-garden'
import { giveHomework } from '../homework'
import { lineOf } from '../line'
import { expect, test } from '../play'
import { signedInCalls } from '../site-calls'
import { goTo } from '../steps/evaluation'
import { press } from '../steps/screen'

test.skip(({ isMobile }) => isMobile, 'The width makes no difference')

test('an answer that waited on one computer does not undo what was done on another since', async ({
  page,
  server,
  play,
  records,
  signIn,
}, { testId }) => {
  const line = await lineOf(page)
  await play([flyingAnimals, askingPolitely], { noofattempts: 1, showanswerfunctionality: false })
  // The cut comes before the first answer, so the submission cannot reach the server and has to
  // wait on this device.
  line.cut()
  await page.getByRole('radio', { name: 'the rabbit' }).click()
  await press(page, 'Submit', 'OK', 'Next')
  await expect(page.getByText('Your answers are kept on this device.')).toBeVisible()
  await press(page, 'Profile and Logout')
  await page.getByRole('menuitem', { name: 'Logout' }).click()
  await expect(page.getByText('They are sent when you next sign in here.')).toBeVisible()

  const elsewhere = await signedInCalls(server, 'learner1')
  const find = async () => (await elsewhere.call('find', 'get-assignment-by-status', { filter_by: 'all' })).data
  const homework = async () => (await find()).find(({ title }) => title === testId)
  const { uid: target, tasks } = (await homework()) as unknown as Assignment
  const outcome = { genericScore: 1, isEvaluated: 'auto', duration: 900, assetType: { group: 'practice', value: 'MC' } }
  // Both exercises are attempted from the second connection, which completes the homework while
  // the browser's own answer is still waiting.
  for (const { asset_uid: assetId } of [flyingAnimals, askingPolitely]) {
    const context = { taskID: tasks.tasks[0], assetId }
    const log = { verb: 'attemptAssignment', target, context, outcome, session_uid: 'elsewhere' }
    await elsewhere.call('create', 'user-logs', log)
  }

  line.isCut = false
  await signIn('learner1')
  // Two attempts come from elsewhere and one from this device, which makes three. Waiting for the
  // third matters: only then does the status below show what the late answer did to a finished
  // homework.
  await expect.poll(records).toHaveLength(3)
  expect(await homework()).toMatchObject({ assignmentperform: 'finished' })
  elsewhere.close()
})

test('with the session ends what one screen has handed to the next', async ({ page, server, signIn }, { testId }) => {
  const teacher = await signedInCalls(server, 'trainer1')
  const { asset_uid: assetId, asset_name } = rooftopGardenReading
  const data1 = { exersices: [assetId], evaluationExe: [assetId] }
  const target = await giveHomework(teacher, 'learner3', [rooftopGardenReading], { title: testId }, { data1 })
  const { data } = await teacher.call('find', 'assignment', { uid: target })
  const [given] = data as unknown as Assignment[]
  teacher.close()
  const learner = await signedInCalls(server, 'learner3')
  const assetType = { group: 'practice', value: 'REC' }
  // An attempt marked `pending` is what puts the learner on the teacher's list, so no real
  // recording is needed.
  await learner.call('create', 'user-logs', {
    verb: 'attemptAssignment',
    target,
    context: { taskID: given?.tasks.tasks[0], assetId },
    outcome: { userAnswer: [{ ans: [] }], isEvaluated: 'pending', duration: 900, assetType },
  })
  learner.close()

  await signIn('trainer1')
  await goTo(page, testId, asset_name, 'Zoya')
  await page.waitForURL('**/evaluateExContentPage')
  // `goForward` needs an entry ahead in the history, so the test steps back from the evaluation
  // screen before it signs out.
  await page.goBack()
  await press(page, 'Profile and Logout')
  await page.getByRole('menuitem', { name: 'Logout' }).click()
  await expect(page.getByLabel('User Name')).toBeVisible()
  await page.goForward()
  await expect(page.getByText('That page cannot be opened by itself.')).toBeVisible()
  await expect(page.getByLabel('User Name')).toBeVisible()
})
