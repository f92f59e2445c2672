/*
 * Plays the sentence game until its time runs out, with a clock that the test moves itself, and
 * checks the one record that is left.
 */
import { lateAndHungry } from '../../../server/demo/assets/sentences/sentence-game-late-and-hungry'
import { expect, test } from '../play'
import { handsOf } from './hands'

test('the clock ends the sentence game, and what was found is on record once', async ({
  page,
  hasTouch,
  play,
  records,
}) => {
  test.skip(hasTouch, 'The width does not matter')
  const { press } = handsOf(page, hasTouch)
  // The clock must be replaced before the game starts its timer, or the jump below would not reach
  // it.
  await page.clock.install()
  await play([lateAndHungry])
  await press("YOU'RE", 'LATE', 'submit')
  await expect(page.getByRole('dialog')).toContainText('Congratulations')

  await page.clock.fastForward(200_000)
  await expect(page.getByRole('dialog', { name: 'Time Up' })).toBeVisible()
  await press('ok', 'Finish')

  const ans = { userans: [{ sentence: "YOU'RE LATE", result: 'correct' }], correctAns: 1 }
  // One of three sentences gives 0.33. The list must have exactly one entry, so a second record
  // would fail here.
  await expect.poll(records).toMatchObject([{ outcome: { attempts: 1, userAnswer: [{ ans, score: '0.33' }] } }])
})
