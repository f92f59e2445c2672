/*
 * Gives learners books as homework, records readings of them and then asks the server which
 * recordings it keeps. In the first two tests the line from lineOf is cut, or made to fail for
 * messages that match a pattern, and is mended again: an older recording may go only when nothing
 * depends on it any more. Logs are read over a separate connection of the in-charge, so a
 * disturbed line of the page does not disturb the checks. The last test uploads tones of known
 * length and measures the MP3 that a learner downloads.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { ONLY_LAST_RECORDING } from '@records/work/older-book-record'
import type { AttemptLog, BookOutcome } from '@records/work/user-log'
import { lostKite } from '../../../server/demo/assets/books/the-lost-kite'
import { nightTrain } from '../../../server/demo/assets/books/the-night-train'
import { wavFile } from '../../../src/mixins/recording/wav-file'
import { giveHomework } from '../homework'
import { lineOf } from '../line'
import { openScreen } from '../open-screen'
import { expect, test } from '../school'
import { signedInCalls } from '../site-calls'
import { handsOf } from './hands'
import { leafTo, readAloud } from './recipes/book'

test.skip(({ hasTouch }) => hasTouch, 'The width does not matter')

/** Two books for learner2, the first of them for the teacher to hear, and what the school keeps of the first. */
async function booksGiven(page: Page, server: string) {
  const teacher = await signedInCalls(server, 'incharge')
  const assignmentID = await giveHomework(teacher, 'learner2', [lostKite, nightTrain])
  const logs = async (verb: string) => {
    // Oldest first, so the tests can expect the attempts in the order in which they were handed
    // in.
    const query = { verb, target: assignmentID, context: { assetId: lostKite.asset_uid }, $sort: { createdAt: 1 } }
    return (await teacher.call('find', 'user-logs', query)).data as unknown[]
  }
  // Tied to the page, so the tests that use these helpers need not close this connection
  // themselves.
  page.on('close', teacher.close)
  return {
    async open() {
      await page.goto('/#/dashboard')
      const ExList = [lostKite, nightTrain]
      await openScreen(page, 'ex-content-page', { ExList, assignmentID, evaluationExe: [lostKite.asset_uid] })
    },
    attempts: async () => ((await logs('attemptAssignment')) as AttemptLog[]).map(({ outcome }) => outcome),
    async entries() {
      const [log, ...others] = (await logs('readBook')) as { outcome: BookOutcome }[]
      // Further readings go into the one log of this book and homework; a second log would be a
      // failure. Before the first reading there is none, and the list of pages is empty.
      expect(others).toEqual([])
      return log?.outcome.pagesRecord ?? []
    },
    // Asks for the file itself, whatever the log says about it.
    isKept: async (upload?: string | null) => (await fetch(`${server}/media/userUploadedData/${upload}`)).ok,
  }
}

test('a book keeps the last recording of each page, and an older reading goes only when the new one has arrived', async ({
  page,
  server,
  signIn,
}) => {
  const line = await lineOf(page)
  const { open, attempts, entries, isKept } = await booksGiven(page, server)
  const hands = handsOf(page, false)
  await signIn('learner2')
  await open()
  await leafTo(hands, 2)
  await readAloud(hands)
  // The list counts from 0: page 2 of the book is entry 1, page 7 is entry 6.
  const firstTry = (await entries())[1]?.recordedAudio
  expect(await isKept(firstTry)).toBe(true)
  await readAloud(hands)
  await expect.poll(() => isKept(firstTry)).toBe(false)
  const time = expect.stringMatching(/^\d\d-[A-Z][a-z]{2}-\d{4} \d\d:\d\d:\d\d$/)
  // Two readings leave two times, although only the last recording is kept.
  expect((await entries())[1]?.visitedOn).toEqual([time, time])

  await hands.press('Submit')
  await expect(page.getByText('1 / 2 pages recorded')).toBeVisible()
  // Closes the notice without handing in, so the book can be read on. The single attempt expected
  // below confirms it.
  await page.keyboard.press('Escape')
  await leafTo(hands, 7)
  await readAloud(hands)
  await hands.press('Submit')
  await expect(page.getByText("Don't forget to finish")).toBeVisible()
  await hands.press('Next')
  const handedIn = await entries()
  await expect.poll(attempts).toMatchObject([{ isEvaluated: 'pending', userAnswer: [{ ans: handedIn, score: 0 }] }])
  const [page2, page7] = [handedIn[1]?.recordedAudio, handedIn[6]?.recordedAudio]

  await open()
  await leafTo(hands, 2)
  // The waiting starts before the press, because an answer that came in between would be missed.
  const heard = page.waitForResponse(`**/userUploadedData/${page2}`)
  await hands.press('Play your recording')
  expect((await heard).ok()).toBe(true)
  await readAloud(hands)
  // The new reading has already gone out; only the handing in meets the cut line.
  line.cut()
  await hands.press('Submit')
  await expect(page.getByText('Your answers are kept on this device')).toBeVisible()
  // The first attempt still names this recording of page 2, so it has to stay while the second
  // attempt waits on the device.
  expect([await attempts(), await isKept(page2)]).toMatchObject([[{ isEvaluated: 'pending' }], true])

  line.isCut = false
  // The time is long because the page has to find the line again by itself. Once the second
  // attempt arrives, the first is closed with a comment and its recording of page 2 may go.
  await expect
    .poll(attempts, { timeout: 45_000 })
    .toMatchObject([{ isEvaluated: 'complete', comments: ONLY_LAST_RECORDING }, { isEvaluated: 'pending' }])
  await expect.poll(() => isKept(page2)).toBe(false)
  // Page 7 was not read again, so both attempts share its recording.
  expect([await isKept((await entries())[1]?.recordedAudio), await isKept(page7)]).toEqual([true, true])
})

test('a reading log that cannot be written or read loses no recording', async ({ page, server, signIn }) => {
  const line = await lineOf(page)
  const { open, entries, isKept } = await booksGiven(page, server)
  const hands = handsOf(page, false)
  const recorded = async () => (await entries()).flatMap(({ recordedAudio }) => recordedAudio ?? [])
  await signIn('learner2')
  await open()
  await leafTo(hands, 2)
  await readAloud(hands)
  const [earlier] = await recorded()

  // The line stays up and only changes to user-logs fail: the sound can be uploaded, but the log
  // cannot name it yet.
  line.failing = /"patch","user-logs"/
  // Two presses within half a second count as one.
  await page.waitForTimeout(500)
  await readAloud(hands)
  await expect(page.getByText('Your recording could not be sent')).toBeVisible()
  // As the log still names the earlier recording, its file must be there too.
  expect([await recorded(), await isKept(earlier)]).toEqual([[earlier], true])
  line.failing = undefined
  await hands.press('Send again')
  await expect.poll(() => isKept(earlier)).toBe(false)
  const [later] = await recorded()

  // Now the book opens while its log cannot be fetched.
  line.failing = /readBook/
  await open()
  await leafTo(hands, 7)
  line.failing = undefined
  await readAloud(hands)
  // Page 7 has been added and page 2 is still there: a log that could not be read must not be
  // replaced by an empty one.
  expect(await recorded()).toEqual([later, expect.any(String)])
})

test('a learner takes the own reading of a book home as one MP3', async ({ page, server, signIn }) => {
  const [teacher, learner] = [await signedInCalls(server, 'incharge'), await signedInCalls(server, 'learner3')]
  const target = await giveHomework(
    teacher,
    'learner3',
    [nightTrain],
    { title: 'Story Time 2' },
    { tasktype: 'library' },
  )
  async function pageOf(seconds: number) {
    // A height of 16 000 stays well within the 32 767 that a sample of 16 bits can hold.
    const tone = Int16Array.from({ length: 16_000 * seconds }, (_silence, sample) => Math.sin(sample / 5) * 16_000)
    const bytes = Buffer.from(await wavFile([tone], 16_000).arrayBuffer())
    const uri = `data:audio/wav;base64,${bytes.toString('base64')}`
    const { id } = await learner.call('create', 'uploads', { type: 'recording', uri })
    return { visitedOn: ['05-Mar-2021 14:07:09'], recordedAudio: id }
  }
  await signIn('learner3')
  await page.goto('/#/assignmentReport')
  const row = page.getByRole('listitem').filter({ hasText: 'Story Time 2' }).first()
  const download = () => row.getByRole('button', { name: 'Download book recording' }).click()
  await download()
  await expect(page.getByText('Not Attempted')).toBeVisible()

  // One second, a page never read, two seconds: the gap in the middle must not stop the joining.
  const pagesRecord = [await pageOf(1), { visitedOn: [], recordedAudio: null }, await pageOf(2)]
  const context = { assetId: nightTrain.asset_uid }
  const log = await learner.call('create', 'user-logs', { verb: 'readBook', target, context, outcome: { pagesRecord } })
  // The book is given again, and so far only opened.
  const again = await giveHomework(teacher, 'learner3', [nightTrain], { title: 'Once more' }, { tasktype: 'library' })
  const opened = { pagesRecord: pagesRecord.map(() => ({ visitedOn: [], recordedAudio: null })) }
  await learner.call('create', 'user-logs', { verb: 'readBook', target: again, context, outcome: opened })
  // Spoils a single answer, so the next download gets the real sound.
  await page.route('**/userUploadedData/*', (route) => route.fulfill({ body: 'no sound' }), { times: 1 })
  await download()
  await expect(page.getByText('Could not download the recording')).toBeVisible()

  const [file] = await Promise.all([page.waitForEvent('download'), download()])
  expect(file.suggestedFilename()).toMatch(
    new RegExp(`^Story_Time_2_\\w+_\\w+_${String(log.updatedAt).slice(0, 10)}.mp3$`),
  )
  // Bytes times eight, divided by 128 000 bits a second: 48 800 bytes are 3.05 seconds. The check
  // allows 0.05 either way, as an MP3 consists of whole frames and comes out slightly longer than
  // the three seconds put in.
  const seconds = ((await readFile(await file.path())).length * 8) / 128_000
  expect(seconds).toBeCloseTo(3.05, 1)
  // No worker may stay behind once the file has been delivered.
  await expect.poll(() => page.workers()).toEqual([])
  for (const { close } of [teacher, learner]) close()
})
