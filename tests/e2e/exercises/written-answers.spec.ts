/*
 * Checks that a written note keeps its text, recording and simple formatting, while other markup
 * is dropped. One test goes both ways: markup typed into the editor must come out reduced in the
 * record, and the same markup placed in a record must come out reduced in the review.
 */
import type { AttemptLog } from '@records/work/user-log'
import { myBestDay } from '../../../server/demo/assets/note-box/note-box-my-best-day'
import { expect, test } from '../play'
import { handsOf } from './hands'
import { openReview } from './review'

test.skip(({ hasTouch }) => hasTouch, 'The width does not matter')

const HOSTILE = '<b onclick="alert(1)">Sea</b><img src="x" onerror="alert(1)"><script>alert(1)</script>'

test('a note is kept with its recording, and nothing but its formatting reaches a record or a page', async ({
  page,
  play,
  records,
}) => {
  const { main, press, speak } = handsOf(page, false)
  await play([myBestDay])
  const [first, second] = [main.getByRole('textbox').first(), main.getByRole('textbox').last()]
  await first.evaluate((editor, markup) => {
    editor.innerHTML = markup
    // Setting `innerHTML` from a script fires no input event, so the editor would not notice the
    // change without this.
    editor.dispatchEvent(new Event('input'))
  }, HOSTILE)
  await speak(0)
  await second.fill('a'.repeat(300))
  await expect(page.getByText('You can not type more than 300 characters!')).toBeVisible()
  // The message does not stop the typing: the 301st character is still kept, as the record below
  // shows.
  await second.press('b')
  await press('Submit')
  for (const row of [0, 1]) await main.getByRole('radiogroup').nth(row).getByRole('radio').last().click()
  await press('Finish')

  await expect.poll(records).toHaveLength(1)
  const [{ outcome }] = (await records()) as [AttemptLog]
  // Of the markup only the bold text is left; the click handler, image and script are gone.
  expect(outcome.userAnswer?.[0]?.ans).toEqual([
    [{ text1: '<b>Sea</b>', recording: expect.any(String) }],
    [{ text1: `${'a'.repeat(300)}b` }],
  ])

  await page.goto('/#/dashboard')
  // The markup is put straight into the outcome, so this checks the review's own output and not
  // what the editor already removed.
  const userAnswer = [{ ans: [[{ text1: HOSTILE }]], duration: 1 }]
  const panel = await openReview(page, myBestDay, { ...outcome, userAnswer })
  expect(await panel.locator('.rich-text').innerHTML()).toBe('<b>Sea</b>')
})
