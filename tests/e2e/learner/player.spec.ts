/*
 * Plays short assignments as a learner and compares what the screen says with what the school has
 * on record. `play` opens the exercises, with settings where a test needs others, and `records`
 * reads the records that came of them. Since a record travels to the server after the press that
 * caused it, most checks poll for it instead of reading once. The tests go from ordinary attempts
 * to the awkward ends: signing out, reloading, closing and a lost connection.
 */
import type { Page } from '@playwright/test'
import { rooftopGardenChoice } from '../../../server/demo/assets/choice/comprehension-rooftop-garden-choice'
import { askingPolitely } from '../../../server/demo/assets/choice/multiple-choice-asking-politely'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { atTheBookshop } from '../../../server/demo/assets/recording/recording-at-the-bookshop'
import { rooftopGardenReading } from '../../../server/demo/assets/recording/recording-rooftop-garden'
import { sundayAtTheLake } from '../../../server/demo/assets/gaps/typed-gaps-sunday-at-the-lake'
import { accessibilityFaults } from '../accessibility'
import { handsOf } from '../exercises/hands'
import { lineOf } from '../line'
import { expect, test } from '../play'

/**
 * The name matches as a part of the label, so this also finds "Submit (2 of 3)".
 */
const submit = (page: Page) => page.getByRole('button', { name: 'Submit' }).click()
const closeNotice = (page: Page) => page.getByRole('button', { name: 'OK' }).click()

test('a wrong answer can be tried again, until the key is shown', async ({ page, hasTouch, play }) => {
  await play([flyingAnimals, askingPolitely, flyingAnimals])
  expect(await accessibilityFaults(page)).toEqual([])

  // Submitting with nothing chosen brings a reminder and uses up no attempt: the loop below still
  // begins at "Submit (1 of 3)".
  await submit(page)
  await expect(page.getByText('Please Attempt!')).toBeVisible()
  await closeNotice(page)

  const turtle = page.getByRole('radio', { name: 'the turtle' })
  const verdict = page.getByRole('alert')
  // The number in the label proves that each wrong try was counted, and the cleared radio button
  // that the next try starts empty.
  for (const button of ['Submit (1 of 3)', 'Submit (2 of 3)']) {
    await turtle.click()
    await page.getByRole('button', { name: button }).click()
    await expect(verdict).toHaveText('Incorrect! Try again!')
    await closeNotice(page)
    await expect(turtle).not.toBeChecked()
  }
  await turtle.click()
  await page.getByRole('button', { name: 'Submit (3 of 3)' }).click()
  // A string must match the whole text, so "Incorrect! Try again!" would not pass here: after the
  // third try no further one is offered.
  await expect(verdict).toHaveText('Incorrect!')
  // Bad news goes by itself.
  await expect(verdict).toBeHidden()

  await page.getByRole('button', { name: 'Show Answer' }).click()
  await expect(page.getByRole('radio', { name: 'the parrot' })).toBeChecked()
  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page.getByText('Page 2 of 3')).toBeVisible()

  await page.getByRole('radio', { name: 'Could I borrow a pen, please?' }).click()
  await expect(page.getByRole('button', { name: 'Submit' })).toBeEnabled()
  // The second press closes the verdict, and "Next" comes to the same spot.
  await handsOf(page, hasTouch).pressOn('Submit (1 of 3)', 3, 400)
  await expect(page.getByText('Page 3 of 3')).toBeVisible()
})

test('every attempt counts in the record', async ({ page, play, records }) => {
  await play([sundayAtTheLake, flyingAnimals], { showresetfunctionality: false })
  // Puts the first word in the first gap, the second in the second, and so on. It replaces what an
  // earlier try left there, then submits and closes the verdict so that the page is free for the
  // next step.
  const fill = async (...words: string[]) => {
    for (const [gap, word] of words.entries()) await page.getByRole('textbox').nth(gap).fill(word)
    await submit(page)
    await closeNotice(page)
  }
  await fill('went', 'sat', 'catched', 'not kept')
  await fill('went', 'sat', 'caught', 'didn’t keep')
  await page.getByRole('button', { name: 'Next' }).click()

  // Two tries make one record, and it is looked for after Next has been pressed.
  await expect.poll(records).toHaveLength(1)
  const [record] = await records()
  expect(record).toMatchObject({
    context: { assetId: sundayAtTheLake.asset_uid, taskID: expect.any(String) },
    session_uid: expect.any(String),
    outcome: { attempts: 2, genericScore: 0.67, userAnswer: [{ score: '0.50' }, { score: '0.67' }] },
  })
  // The second try must have taken longer than the first. If the first duration is missing it
  // becomes Infinity, which no number exceeds, so the check fails instead of passing by accident.
  const [first, second] = record?.outcome.userAnswer ?? []
  expect(second?.duration).toBeGreaterThan(first?.duration ?? Infinity)
})

test('an answer counts for those too who sign out instead of pressing Next', async ({ page, play, records }) => {
  await play([flyingAnimals, askingPolitely])
  await page.getByRole('radio', { name: 'the parrot' }).click()
  await submit(page)
  await closeNotice(page)
  // Next has not been pressed, so the way out itself has to bring the answer on record.
  await page.getByRole('button', { name: 'Profile and Logout' }).click()
  await page.getByText('Logout').click()
  await expect(page.getByPlaceholder('Password')).toBeVisible()
  await expect.poll(records).toHaveLength(1)
})

test('the browser’s Back does not begin a visit anew', async ({ page, play }) => {
  await play([flyingAnimals])
  await page.getByRole('button', { name: 'Dashboard' }).click()
  await expect(page.getByText('Main Menu')).toBeVisible()
  // The menu is there before and after, so the address is checked too: going back must end at the
  // dashboard, not in the assignment.
  await page.goBack()
  await expect(page.getByText('Main Menu')).toBeVisible()
  await expect(page).toHaveURL(/#\/dashboard$/)
})

test.describe('whatever the width', () => {
  // Skips this group alone on touch devices; the tests outside it run there as well.
  test.skip(({ hasTouch }) => hasTouch)
  const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

  test('all answers are in sight, also in the first exercise of a page', async ({ page, play }) => {
    await play([flyingAnimals])
    const picture = page.getByRole('img', { name: 'Picture' })
    // The picture takes up its room once it has loaded. Measuring the answers earlier could find
    // them in sight and miss that the picture pushes them down.
    await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.complete)).toBe(true)
    for (const answer of ['elephant', 'rabbit', 'parrot', 'turtle']) {
      // A ratio of 1 asks for the whole answer to be in sight, not just an edge of it.
      await expect(page.getByRole('radio', { name: answer })).toBeInViewport({ ratio: 1 })
    }
    // What a right click says goes with the next press.
    await picture.click({ button: 'right' })
    await expect(page.getByText('Action not allowed')).toBeVisible()
    await page.getByRole('radio', { name: 'parrot' }).click()
    await expect(page.getByText('Action not allowed')).toBeHidden()
  })

  test('an exercise that the school no longer has is no dead end, and earns nothing', async ({
    page,
    play,
    records,
  }) => {
    // The copy keeps the content of the exercise but carries an id that the school does not know.
    // The second exercise gives Next somewhere to go.
    await play([{ ...flyingAnimals, asset_uid: 'taken away' }, flyingAnimals])
    await expect(page.getByText('This exercise cannot be played.')).toBeVisible()
    await press(page, 'Next')
    // Without this record the assignment would stay unfinished.
    await expect.poll(records).toMatchObject([{ outcome: { genericScore: null } }])
  })

  test('a right answer is written though the page is loaded anew during its verdict', async ({
    page,
    play,
    records,
  }) => {
    await play([flyingAnimals, askingPolitely])
    await page.getByRole('radio', { name: 'the parrot' }).click()
    await submit(page)
    await expect(page.getByText('Correct answer!')).toBeVisible()
    // The verdict is still open here, so the record cannot depend on the learner pressing OK.
    await page.reload()
    await expect.poll(records).toMatchObject([{ outcome: { genericScore: 1 } }])
  })

  test('the last wrong try is written at Close, also one that no reminder held back', async ({
    page,
    play,
    records,
  }) => {
    // With one attempt and no reminder, an empty submission counts as a wrong try. Hence the
    // record of 1 attempt with score 0, though nothing was chosen.
    await play([flyingAnimals, askingPolitely], { noofattempts: 1, showattemptpopup: false })
    await submit(page)
    await closeNotice(page)
    await press(page, 'Close')
    await expect.poll(records).toMatchObject([{ outcome: { attempts: 1, genericScore: 0 } }])
  })

  test('a second exercise over the running one touches nothing of it', async ({ page, play, records }) => {
    await play([rooftopGardenChoice, rooftopGardenReading])
    const choice = page.getByRole('radio', { name: 'seeds and a bowl of water for the birds' })
    await choice.click()
    await press(page, 'View Parent Asset')
    const parent = page.getByRole('dialog')
    // Both exercises are on the page at once, so the presses are bound to the dialog. An unbound
    // "Close" could also mean the one of the running exercise.
    await parent.getByRole('button', { name: /^The pupils of Class 6/ }).click()
    await parent.getByRole('button', { name: 'Close' }).click()
    await expect(choice).toBeChecked()
    // The label still says the first of three: what was done in the dialog used up no attempt
    // here.
    await press(page, 'Submit (1 of 3)')
    await closeNotice(page)
    await press(page, 'Next')
    await expect.poll(records).toMatchObject([{ outcome: { attempts: 1, genericScore: 1 } }])
  })
})

test('spoken answers are sent, and rated by the learner', async ({ page, hasTouch, play, records, server }) => {
  await play([atTheBookshop, flyingAnimals])
  const { speak } = handsOf(page, hasTouch)
  const record = async (sentence: number) => {
    await speak(sentence)
    // Each finished recording adds a Play button: one after sentence 0, two after sentence 1.
    // Waiting for the count keeps the next step from coming before the recording is ready.
    await expect(page.getByRole('main').getByRole('button', { name: 'Play', exact: true })).toHaveCount(sentence + 1)
  }
  await record(0)
  // One of the two sentences is still missing, so this submission must be turned back with the
  // reminder.
  await submit(page)
  await expect(page.getByText('Please Attempt!')).toBeVisible()
  await closeNotice(page)
  await record(1)
  await submit(page)

  await page.getByRole('button', { name: 'Next' }).click()
  await expect(page.getByText('Do you want to skip self evaluation ?')).toBeVisible()
  await page.getByRole('button', { name: 'No' }).click()
  // The first and the last group of stars belong to the two sentences. Four stars are recorded as
  // "good" and five as "perfect", and the score of 0.9 fits the mean of 4/5 and 5/5.
  await page.getByRole('radio', { name: 'Stars 4' }).first().click()
  await page.getByRole('radio', { name: 'Stars 5' }).last().click()
  await page.getByRole('button', { name: 'Next' }).click()

  await expect.poll(records).toHaveLength(1)
  const outcome = (await records())[0]?.outcome
  expect(outcome).toMatchObject({ studentEvaluation: ['good', 'perfect'], genericScore: 0.9 })
  // There is one list for each sentence, and its first entry is the path of the uploaded file.
  const uploads = (outcome?.userAnswer?.[0]?.ans ?? []) as string[][]
  expect(uploads).toHaveLength(2)
  for (const [upload] of uploads) {
    // Fetching the file shows that the sound itself reached the server, not merely a name in the
    // record.
    const file = await fetch(`${server}/media/userUploadedData/${upload}`)
    expect(file.headers.get('content-type')).toContain('audio/')
  }
})

test('what the learner did is written once, though the server was gone when it mattered', async ({
  page,
  play,
  records,
}) => {
  const line = await lineOf(page)
  await play([flyingAnimals, flyingAnimals])
  await page.getByRole('radio', { name: 'the parrot' }).click()

  // The record arrives, but the learner's device does not hear of it.
  Object.assign(line, { losing: [/"create","user-logs"/], isCut: true })
  await submit(page)
  await expect(page.getByText('Your answers are kept on this device.')).toBeVisible()
  // The server has the record already, while the device believes that it must send it again.
  expect(await records()).toHaveLength(1)

  line.isCut = false
  // An empty list means that the device has nothing left to send. Only after that does a count of
  // 1 prove that sending again made no second record.
  await expect.poll(() => page.evaluate(waitingLogs), { timeout: 30_000 }).toBe('[]')
  expect(await records()).toHaveLength(1)
})

/** What the device keeps for the server. Runs in the page. */
const waitingLogs = () =>
  new Promise((resolve) => {
    // Playwright sends the source of this function to the page, so it can use nothing from this
    // module. The stored value is text, which is why the test compares it with the string "[]".
    const opening = indexedDB.open('lab')
    opening.onsuccess = () => {
      const reading = opening.result.transaction('waiting-logs').objectStore('waiting-logs').get('waiting-logs')
      reading.onsuccess = () => resolve(reading.result)
    }
  })
