/*
 * Plays one lesson with three browser pages: a teacher, a learner on a phone-sized screen and a
 * learner without a camera. The teacher's page creates each kind of session in turn, and
 * `expectPlaying` checks on the pages what really plays. Each session must be destroyed, and both
 * learners back on their dashboards, before the next begins. Connection loss, a reload and a
 * dismissal are tried in the first session only.
 */
import type { Page } from '@playwright/test'
import { accessibilityFaults } from '../accessibility'
import { expect, test } from '../school'
import { press } from '../steps/screen'

// A server of its own: an invitation would lead the learners of other tests away.
test.use({ serverSettings: [{ PUSH_TITLE: 'Live class' }, { scope: 'worker' }] })
test.skip(({ isMobile }) => isMobile, 'One of the learners has a phone')

/**
 * The class is chosen before the learners are ticked, by part of their names.
 */
async function create(teacher: Page, name: string, kind: string, ...learners: string[]) {
  await teacher.getByLabel('Session Name').fill(name)
  await teacher.getByRole('radio', { name: kind, exact: true }).click()
  await teacher.getByRole('combobox', { name: 'Standard' }).click()
  await teacher.getByRole('option', { name: 'IV-A' }).click()
  for (const learner of learners) await teacher.getByRole('checkbox', { name: learner }).check()
  await press(teacher, 'Create')
}

/** Waits until so many tiles play a picture, so many a voice alone, and no other is there. */
async function expectPlaying(page: Page, pictures: number, voices = 0) {
  const tiles = page.locator('figure video')
  // A tile that has not begun gives `false`, which matches nothing expected; one that plays
  // without a width is a voice. Sorting makes the order of tiles irrelevant: 2 pictures and 1
  // voice wait for picture, picture, voice.
  const playing = () =>
    tiles.evaluateAll((all: HTMLVideoElement[]) =>
      all.map(({ currentTime, videoWidth }) => currentTime > 0 && (videoWidth > 0 ? 'picture' : 'voice')).sort(),
    )
  const expected = [...Array(pictures).fill('picture'), ...Array(voices).fill('voice')]
  await expect.poll(playing, { timeout: 30_000 }).toEqual(expected)
}

/** A computer with a headset only. */
const withoutCamera = (page: Page) =>
  page.addInitScript(() => {
    const { mediaDevices } = navigator
    const ask = mediaDevices.getUserMedia.bind(mediaDevices)
    // Only requests that include video fail. One for sound alone reaches the real method, which
    // was bound because it needs its own object as `this`.
    mediaDevices.getUserMedia = async (wanted) => {
      if (wanted?.video) throw new DOMException('Not found', 'NotFoundError')
      return ask(wanted)
    }
  })

/** Loses so many percent of what goes from browser to browser, and closes nothing. Counts for lines that begin later. */
async function packetLossOf(page: Page) {
  // A DevTools session exists in Chromium only. The -1 values leave the throughput unlimited, so
  // that loss is what changes.
  const devtools = await page.context().newCDPSession(page)
  const anySpeed = { offline: false, latency: 1, downloadThroughput: -1, uploadThroughput: -1, packetQueueLength: 1000 }
  const lose = (packetLoss: number) => devtools.send('Network.emulateNetworkConditions', { ...anySpeed, packetLoss })
  // Emulation starts with no loss, before any session is created, so that the session's
  // connections begin under it and a later call can change their loss.
  await lose(0)
  return lose
}

test('a teacher leads two learners through every kind of live session', async ({ page, browser, signIn }) => {
  test.slow()
  const [aarav, diya] = await Promise.all([
    browser.newPage({ viewport: { width: 390, height: 844 } }),
    browser.newPage(),
  ])
  const both = [aarav, diya]
  // An init script acts on later page loads only, so this comes before signing in.
  await withoutCamera(diya)
  await Promise.all([signIn('trainer1'), signIn('learner1', aarav), signIn('learner2', diya)])
  await press(page, 'Learner 2')
  async function destroy() {
    await press(page, 'Destroy Session')
    for (const learner of both) await learner.waitForURL('**/dashboard')
  }

  const lose = await packetLossOf(aarav)
  await create(page, 'Reading', 'Video Conferencing', 'Aarav', 'Diya')
  // The teacher and Aarav send pictures, Diya only her voice: two and one on every screen.
  for (const screen of [page, ...both]) await expectPlaying(screen, 2, 1)
  expect(await accessibilityFaults(page, 'main')).toEqual([])
  // Nothing is closed here, so both sides have to notice the silence by themselves; with the loss
  // back at 0, all tiles must play again without a click.
  await lose(100)
  await expect(page.getByText('Not joined')).toBeVisible({ timeout: 40_000 })
  await expect(aarav.getByText('Joining the session.')).toBeVisible()
  await lose(0)
  for (const screen of [page, ...both]) await expectPlaying(screen, 2, 1)
  await diya.reload()
  for (const screen of [diya, page, aarav]) await expectPlaying(screen, 2, 1)
  await page.getByRole('group', { name: 'Aarav' }).getByRole('button', { name: 'Dismiss' }).click()
  await aarav.waitForURL('**/dashboard')
  // Aarav's picture is gone: the teacher's picture and Diya's voice remain.
  for (const screen of [page, diya]) await expectPlaying(screen, 1, 1)
  await destroy()

  await create(page, 'Speaking', 'Audio Conferencing', 'Aarav', 'Diya')
  for (const screen of [page, ...both]) await expectPlaying(screen, 0, 3)
  await destroy()

  await create(page, 'Writing', 'Text Chat', 'Aarav', 'Diya')
  await expect(page.getByRole('group')).toHaveCount(2)
  await expect(page.getByText('Not joined')).toHaveCount(0)
  // The spaces around the message must vanish, and its tags must appear as letters, not as bold
  // text.
  await aarav.getByPlaceholder('Type here').fill(' <b>Hello</b> ')
  await aarav.keyboard.press('Enter')
  await expect(aarav.getByPlaceholder('Type here')).toBeFocused()
  for (const screen of [page, diya]) await expect(screen.getByRole('log')).toHaveText('learner1<b>Hello</b>')
  await destroy()

  await create(page, 'Showing', 'Screen-share', 'Aarav', 'Diya')
  for (const learner of both) await expectPlaying(learner, 1)
  await destroy()

  await create(page, 'Watching', 'Multi-screen-share', 'Aarav', 'Diya')
  for (const learner of both) await press(learner, 'Share my screen')
  // Here the pictures go the other way: the teacher sees both screens while Aarav stays on the
  // dashboard.
  await expectPlaying(page, 2)
  await expect(aarav).toHaveURL(/dashboard$/)
  // The teacher leaves without destroying the session, and the learners must still be told that it
  // has ended.
  await page.close()
  await expect(aarav.getByText('The live session has ended.').last()).toBeVisible()
  await Promise.all(both.map((learner) => learner.close()))
})
