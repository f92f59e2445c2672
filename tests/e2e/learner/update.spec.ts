/*
 * Puts pages that were loaded before an update in front of a server that no longer has their
 * scripts. `updateServer` plays that server by answering the page's requests itself, and is called
 * at the moment when the update should strike. The tests then sign in, save a task, leave a slow
 * screen or start an exam, and check that the learner or trainer ends up in the right place.
 */
import type { Page } from '@playwright/test'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { betterWords } from '../../../server/demo/assets/typing/thesaurus-better-words'
import { handsOf } from '../exercises/hands'
import { giveHomework } from '../homework'
import { expect, test } from '../school'
import { signedInCalls } from '../site-calls'
import { press, sees } from '../steps/screen'

test.skip(({ hasTouch }) => hasTouch, 'The width does not matter')

/** From now on the server has another version, and nothing of this page's, until the page is loaded anew. */
async function updateServer(page: Page) {
  // A navigation ends the outdated state for good, since the page then loads the current files.
  // Until that, scripts get a 404 and the start page comes back with a different script name, by
  // which an update can be noticed.
  let isOutdated = true
  await page.route(/\/(assets\/.*)?$/, (route) => {
    const request = route.request()
    if (request.isNavigationRequest()) isOutdated = false
    if (!isOutdated) return route.continue()
    return request.url().includes('/assets/')
      ? route.fulfill({ status: 404 })
      : route.fulfill({ body: '<script src="./assets/next.js">' })
  })
}

test('in a page from before an update one signs in at the first try', async ({ page, signIn }) => {
  await page.goto('/')
  await updateServer(page)
  // Pressed after the update, so that this page meets the missing files before the sign-in begins.
  await press(page, 'Forgot Password')
  await sees(page, 'The program has been updated. Please load this page anew.')
  // Signs in without opening the page again.
  page.goto = () => Promise.resolve(null)
  await signIn('learner3')
  await sees(page, 'Welcome, ')
})

test('a task that was begun before an update goes on to its assignment', async ({ page, signIn }) => {
  await signIn('trainer2')
  const hands = handsOf(page, false)
  await hands.press('Task', 'Add New Task')
  await page.getByLabel('Task Name').fill('Begun before the update')
  await hands.press('Everyday English', 'In town', 'At the shop and at the station', 'At the bookshop', 'Next')
  // The update falls between filling in the task and saving it, so what was entered has to survive
  // on the way to the next screen.
  await updateServer(page)
  await hands.press('Save', 'YES')
  await expect(page.getByRole('heading', { name: 'Create Assignment' })).toBeVisible()
  await sees(page, 'Begun before the update')
})

test('a screen of an outdated page takes nobody away who has gone elsewhere meanwhile', async ({ page, signIn }) => {
  await signIn('trainer2')
  // The promise hands over its resolver at once, so `goOn` is ready before the route can use it.
  let goOn = () => {}
  const hasLeft = new Promise<void>((resolve) => (goOn = resolve))
  // Holds back the script of the first screen until the user has moved on to another, and then
  // lets it fail.
  await page.route(/EvaluateTask/, (route) => hasLeft.then(() => route.fulfill({ status: 404 })))
  await press(page, 'Evaluate', 'Users')
  await page.waitForURL('**/#/userslist')
  await updateServer(page)
  const isAsked = page.waitForResponse(/\/$/)
  goOn()
  await isAsked
  // A jump that must not happen cannot be waited for, so it gets half a second in which to show
  // itself.
  await page.waitForTimeout(500)
  await expect(page).toHaveURL(/userslist$/)
})

test('the code of an exam is there before its clock starts', async ({ page, server, signIn }) => {
  const teacher = await signedInCalls(server, 'incharge')
  await giveHomework(teacher, 'learner3', [flyingAnimals, betterWords], { title: 'The exam', isexam: true })
  teacher.close()
  await signIn('learner3')
  await press(page, 'Assignment')
  const exam = page.getByRole('button', { name: 'The exam' })
  await expect(exam).toBeVisible()

  // No script can be loaded, so the exam must not open: its button is still there after the
  // message, and no time has been lost.
  await page.route(/\/assets\//, (route) => route.abort())
  await exam.click()
  // Before that, it is asked for again for ten seconds.
  await expect(page.getByText('Please check your internet connection.')).toBeVisible({ timeout: 30_000 })
  await expect(exam).toBeVisible()

  // This removes every route of the page, so it has to come before `updateServer` sets its own.
  await page.unrouteAll()
  await updateServer(page)
  await exam.click()
  await expect(page.getByRole('timer')).toBeVisible()
  await sees(page, 'Page 1 of 2')
})
