/*
 * Takes a learner through work with words in the browser: recording beside a model, browsing the
 * vocabulary from within an exercise, and going on when a model cannot be played. Results are read
 * from the page, from its audio events, from the writes it made, or from the stored records. The
 * first test has to start listening before it plays the sequence, since earlier sounds are not
 * noted.
 */
import type { Page } from '@playwright/test'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { sayItClearly } from '../../../server/demo/assets/word-study/words-wave-say-it-clearly'
import { accessibilityFaults } from '../accessibility'
import { handsOf } from '../exercises/hands'
import { writesOf } from '../exercises/review'
import { expect, test } from '../play'

/** When the sounds of the page begin and end, from now on. */
async function listen(page: Page) {
  // The handle keeps the array alive in the page, so events that come after this call still land
  // in it.
  const heard = await page.evaluateHandle(() => {
    const events: { what: string; at: number }[] = []
    const note = ({ type, target, timeStamp }: Event) =>
      events.push({
        what: `${(target as HTMLAudioElement).src.startsWith('blob:') ? 'own' : 'model'} ${type}`,
        at: timeStamp,
      })
    // Media events do not bubble, so the document hears them in the capture phase, which `true`
    // asks for.
    for (const type of ['play', 'ended']) document.addEventListener(type, note, true)
    return events
  })
  // A call copies the array as it then stands, which lets the test poll it until all four events
  // are there.
  return () => heard.jsonValue()
}

test('a learner records a word and compares it with the model', async ({ page, hasTouch, signIn }) => {
  test.skip(hasTouch, 'The width does not matter')
  const { press } = handsOf(page, hasTouch)
  const writes = writesOf(page)
  await signIn('learner1')
  await page.goto('/#/words')
  await press('Vocabulary')
  await expect(page.getByRole('tab', { name: 'English' })).toBeVisible()
  await press('MTI')
  await expect(page.getByText('Show me')).toBeVisible()
  await press('Glossary', 'I')
  await expect(page.getByRole('heading', { name: 'ice cream' })).toBeVisible()
  const wave = (band: string) => page.getByRole('group', { name: band }).locator('canvas').first()
  await expect(wave('Show me')).toBeVisible()

  await press('Record')
  await expect(page.getByRole('button', { name: 'Record', pressed: true })).toBeVisible()
  await page.waitForTimeout(700)
  await press('Record')
  await expect(wave('Try now')).toBeVisible()

  const heard = await listen(page)
  await press('Sequence')
  await expect.poll(heard).toHaveLength(4)
  const events = await heard()
  expect(events.map(({ what }) => what)).toEqual(['model play', 'model ended', 'own play', 'own ended'])
  // Event 1 is the end of the model, event 2 the start of the learner's own recording. Times are
  // in milliseconds, so an end at 1000 needs a start after 1490. A missing event gives NaN, which
  // fails as well.
  expect(Number(events[2]?.at) - Number(events[1]?.at)).toBeGreaterThan(490)
  expect(new Set(writes.filter((call) => call.includes('uploads'))).size).toBe(1)
  expect(await accessibilityFaults(page, 'main')).toEqual([])

  await press('Next word: idea')
  await expect(wave('Try now')).toBeHidden()
})

test('"Words" leads to the vocabulary, and back to the exercise as it was', async ({ page, hasTouch, play }) => {
  const { main, press, touch } = handsOf(page, hasTouch)
  await play([flyingAnimals])
  const choice = main.locator('[aria-checked]').first()
  await touch(choice)

  await press('Words', 'Vocabulary')
  const dialog = page.getByRole('dialog', { name: 'Words' })
  await touch(dialog.getByRole('tab', { name: 'हिंदी' }))
  await press('Next', 'fruits (फल)')
  for (const fruit of ['केला', 'अंगूर', 'नारियल', 'सेब']) await press(`Next word: ${fruit}`)
  await expect(dialog.getByRole('listitem')).toHaveText('apple')
  await expect(dialog.getByRole('button', { name: 'Next word' })).toBeHidden()
  expect(await accessibilityFaults(page, '[role=dialog]')).toEqual([])

  await touch(dialog.getByRole('button', { name: 'Close' }))
  await expect(choice).toBeChecked()
  await press('Words')
  await expect(dialog.getByRole('heading', { name: 'apple' })).toBeVisible()
})

test('the words wave goes on without its model, and keeps a recording in the place of its word', async ({
  page,
  hasTouch,
  play,
  records,
}) => {
  test.skip(hasTouch, 'The width does not matter')
  const { main, press, speak } = handsOf(page, hasTouch)
  await page.routeWebSocket(/socket\.io/, (socket) => {
    const server = socket.connectToServer()
    // With this handler set, Playwright no longer forwards what the page sends, so it has to be
    // passed on by hand; what the server sends still goes through by itself. The exchanged file
    // name makes the model of this one word unplayable.
    socket.onMessage((message) => server.send(String(message).replace('coat.mp3', 'lost.mp3')))
  })
  await play([sayItClearly])
  await press('My goat needs a coat in the rain.', 'COAT', 'Play to view waveform')
  await expect(main.getByRole('alert')).toContainText('This word cannot be played now.')
  await speak()
  await press('Submit', 'Finish')

  await expect.poll(records).toHaveLength(1)
  // The first entry stays null; the second holds a pair whose second place has the recording, as a
  // string.
  expect((await records())[0]?.outcome.userAnswer?.[0]?.ans).toEqual([[null], [[null, expect.any(String)]]])
})
