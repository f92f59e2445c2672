/*
 * Checks what becomes of recorded speech: which recording is handed in, what a review plays back,
 * and what happens when a sound or the microphone fails. The first test follows one attempt from
 * recording over the record to the review, comparing ids that it reads off the websocket. The
 * others each play a demo exercise under one changed condition, such as a small window or missing
 * audio.
 */
import type { AttemptLog } from '@records/work/user-log'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { firstRain } from '../../../server/demo/assets/read-along/read-along-the-first-rain'
import { atTheBookshop } from '../../../server/demo/assets/recording/recording-at-the-bookshop'
import { rooftopGardenReading } from '../../../server/demo/assets/recording/recording-rooftop-garden'
import { expect, test } from '../play'
import { handsOf } from './hands'
import { openReview } from './review'

test.skip(({ hasTouch }) => hasTouch, 'The width does not matter')

test('Submit hands in the recording that still runs, and the review has what the teacher said', async ({
  page,
  play,
  records,
}) => {
  // Ids of the uploads in the order in which the server answers them, so that `uploads[0]` is the
  // first recording made.
  const uploads: string[] = []
  page.on('websocket', (socket) =>
    socket.on('framereceived', ({ payload }) => {
      // Matches an answer whose first element is null and whose second starts with an id; other
      // frames leave `id` undefined and are passed over.
      const [, id] = /\[null,\{"id":"([\w-]+)"/.exec(String(payload)) ?? []
      if (id) uploads.push(id)
    }),
  )
  const { main, press, speak } = handsOf(page, false)
  await play([atTheBookshop])
  await speak(0)
  await speak(1)
  await main.getByText('Record', { exact: true }).first().dblclick()
  await expect(main.getByText('Stop', { exact: true })).toBeVisible()
  // What seems a slip takes no earlier recording's place.
  await page.waitForTimeout(1_500)
  await press('Submit')
  for (const row of [0, 1]) await main.getByRole('radiogroup').nth(row).getByRole('radio').last().click()
  await press('Finish')

  await expect.poll(records).toHaveLength(1)
  const [{ outcome }] = (await records()) as [AttemptLog]
  // The third recording took the place of the first in row one, though it was still running at
  // Submit; row two keeps its own.
  expect(outcome.userAnswer?.[0]?.ans).toEqual([[uploads[2]], [uploads[1]]])

  // The recording that was replaced serves as the teacher's comment, since it is a real upload
  // that the review can fetch.
  const evaluation = { teacherEval: ['belowaverage', 'perfect'], comments: 'Say <b>much</b>', teacherRec: uploads[0] }
  await page.goto('/#/dashboard')
  const panel = await openReview(page, atTheBookshop, { ...outcome, ...evaluation })
  await expect(panel.getByRole('listitem')).toHaveText([/Option 1 :\s+Below Average/, /Option 2 :\s+Perfect/])
  await expect(panel.getByText('Say <b>much</b>')).toBeVisible()
  // Waited for before the press, because the response could otherwise come before anyone listens.
  const heard = page.waitForResponse(`**/userUploadedData/${uploads[0]}`)
  await press("Play the teacher's comment")
  expect((await heard).ok()).toBe(true)
})

test('a sentence whose model cannot be loaded can still be recorded', async ({ page, play }) => {
  // Must be in place before the exercise opens and asks for its audio.
  await page.route('**/media/audio/**', (route) => route.fulfill({ status: 404 }))
  await play([rooftopGardenReading])
  await page.getByRole('button', { name: 'One Monday morning' }).click()
  await expect(page.getByRole('button', { name: 'Record', exact: true })).toBeVisible()
})

test('a text that is longer than its box moves up with the word that is said', async ({ page, play }) => {
  // The window is made this small so that the text cannot fit its box and has to scroll.
  await page.setViewportSize({ width: 640, height: 360 })
  await play([firstRain])
  const firstWord = page.getByText('All', { exact: true })
  await expect(firstWord).toBeInViewport()
  await page.getByRole('button', { name: 'Listen to the text' }).click()
  // The sound plays in real time, so the first word leaves the view only after some seconds.
  await expect(firstWord).not.toBeInViewport({ timeout: 30_000 })
  await expect(page.locator('.speaking')).toBeInViewport()
})

test('Next hands in what was said where Submit is not the only way on', async ({ page, play, records }) => {
  const { press, speak } = handsOf(page, false)
  await play([firstRain, atTheBookshop, flyingAnimals])
  await speak()
  await press('Next')
  await expect(page.getByText('Page 2 of 3')).toBeVisible()

  await speak()
  // From here on, asking for the microphone fails, so the second row gets no recording although
  // its Record is pressed.
  await page.evaluate(() => (navigator.mediaDevices.getUserMedia = () => Promise.reject(new Error('Unplugged'))))
  await page.getByText('Record', { exact: true }).nth(1).click()
  await press('Next')
  await expect(page.getByText('Page 3 of 3')).toBeVisible()
  const upload = [expect.any(String)]
  await expect
    .poll(async () => (await records()).map(({ outcome }) => outcome.userAnswer?.[0]?.ans))
    .toEqual([[upload, [null]], [upload]])
})
