/*
 * These tests follow a session through its life in a real browser: signing in, reloading, sharing
 * the browser with another tab, sleeping, losing the line and being refused. Most of them sign in
 * through the `signIn` fixture and then judge by what is on screen, such as the greeting or the
 * first list item. Where the network matters, `lineOf` is called before the sign-in and the line
 * is disturbed afterwards. Where time matters, the page's clock is installed before the sign-in
 * too, so that no test has to wait for real minutes.
 */
import { accessibilityFaults } from '../accessibility'
import { lineOf } from '../line'
import { expect, test } from '../school'
import { signedInCalls } from '../site-calls'
import { press, sees } from '../steps/screen'

test('a learner signs in, stays signed in over a reload, and is signed out with the browser session', async ({
  page,
  context,
  server,
  signIn,
}) => {
  const { call, close } = await signedInCalls(server, 'learner1')
  const logins = async () => (await call('find', 'user-logs', { verb: 'login' })).data.length
  // The count is taken after the helper's own sign-in, so the one login expected on top is the
  // browser's.
  const before = await logins()
  await signIn('learner1')
  await expect.poll(logins).toBe(before + 1)
  close()

  await page.reload()
  await expect(page.getByText('Welcome, ')).toBeVisible()
  await expect(page).toHaveURL(/#\/dashboard$/)

  // A new browser session has the old storage, but not the cookies.
  await context.clearCookies()
  await page.reload()
  await expect(page.getByLabel('User Name')).toBeVisible()
  // The stored token has to be removed as well, not just left unused.
  expect(await page.evaluate(() => localStorage.getItem('feathers-jwt'))).toBeNull()
})

test('the next screens come as soon as the form can be used: a learner’s, unless somebody else was here last', async ({
  page,
  signIn,
}) => {
  // A screen's script counts as early if it is requested while the password field is not yet
  // visible, and as late otherwise. For `assets/dashboard-x.js` the pattern below yields
  // `dashboard`.
  const early: string[] = []
  let late: string[] = []
  await page.route(/assets\/(dashboard|assignments|player)-.*js$/, async (route) => {
    const [, screen = ''] = /assets\/(\w+)/.exec(route.request().url()) ?? []
    const isFormThere = await page.getByLabel('Password').isVisible()
    ;(isFormThere ? late : early).push(screen)
    await route.continue()
  })
  await page.goto('/')
  await expect.poll(() => late).toEqual(['dashboard', 'assignments', 'player'])
  await signIn('trainer1')

  late = []
  await page.goto('/')
  await expect.poll(() => late).toContain('dashboard')
  await page.waitForLoadState('networkidle')
  // `early` is never reset, so this also proves that neither visit fetched a screen before the
  // form was there. Waiting for a quiet network gives unwanted requests time to show up.
  expect([...new Set(late), ...early]).toEqual(['dashboard'])
})

test('a sign-in in another tab leaves nothing of the person before on screen', async ({ page, context, signIn }) => {
  await signIn('learner1')
  const other = await context.newPage()
  // The same person may have two tabs.
  const isReloaded = page.waitForEvent('load').then(() => true)
  await other.goto('/#/dashboard')
  await expect(other.getByText('Welcome, ')).toBeVisible()
  // `waitForTimeout` resolves to undefined and a reload to true, so undefined means that the first
  // tab stayed as it was for a second.
  expect(await Promise.race([isReloaded, page.waitForTimeout(1_000)])).toBeUndefined()

  let loads = 0
  // Each navigation request adds 1. Exactly one shows that the first tab reloaded, and did not go
  // on reloading.
  page.on('request', (request) => (loads += Number(request.isNavigationRequest())))
  await other.goto('/')
  await expect(page.getByLabel('User Name')).toBeVisible()
  expect(loads).toBe(1)
  await signIn('trainer1', other)
  await expect(page.getByLabel('User Name')).toBeVisible()
})

test('after the device has slept, the first press already finds the session renewed', async ({ page, signIn }) => {
  await page.clock.install()
  await signIn('learner1')
  await expect(page.getByText('Welcome, ')).toBeVisible()
  // This moves the clock an hour ahead without firing timers, as sleep does, so the press below
  // comes before any timer could have renewed the session.
  await page.clock.setSystemTime(Date.now() + 60 * 60_000)
  await page.getByRole('button', { name: 'Assignment' }).click()
  await expect(page.getByRole('listitem').first()).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()
})

test('a connection that has died without a word is replaced while a call waits, which is then answered', async ({
  page,
  signIn,
}) => {
  await page.clock.install()
  const line = await lineOf(page)
  await signIn('learner1')
  await expect(page.getByText('Welcome, ')).toBeVisible()
  line.die()
  await page.getByRole('button', { name: 'Assignment' }).click()
  await expect(page.getByRole('heading', { name: 'Assignments' })).toBeVisible()
  // Running the page's timers through 50 seconds lets its timeouts expire at once, so that it can
  // notice the dead connection.
  await page.clock.runFor(50_000)
  await expect(page.getByRole('listitem').first()).toBeVisible()
})

test('a school whose proxy refuses web sockets can work too', async ({ page, signIn }) => {
  // The script runs before those of the page. `extends WebSocket` is evaluated before the
  // assignment, so it still means the browser's own class. Whatever address is asked for, the
  // socket goes to a local port where no connection is expected, and the sign-in has to manage
  // without web sockets.
  await page.addInitScript(() => {
    window.WebSocket = class extends WebSocket {
      constructor() {
        super('ws://localhost:1')
      }
    }
  })
  await signIn('learner1')
})

test('the login screen says why somebody cannot come in, and keeps what was typed', async ({ page }) => {
  await page.goto('/')
  await expect(page.getByRole('heading', { name: 'Green Valley School' })).toBeVisible()
  expect(await accessibilityFaults(page)).toEqual([])
  await press(page, 'Privacy policy')
  await sees(page, 'Your data are kept on the site server of your school.')
  await press(page, 'Back to login')

  // The cases run on one page without a reload, so each answer must appear although an earlier
  // refusal came before it. After each, the name is still in its field and no token is stored.
  for (const [name, password, answer] of [
    ['learner1', '', 'Please enter credientials!'],
    ['nobody', 'green-1234', 'Invalid User!'],
    ['parent1', 'green-1234', 'User not authenticated!'],
    ['learner1', 'blue-1234', 'Invalid username or password.'],
  ] as const) {
    await page.getByLabel('User Name').fill(name)
    await page.getByLabel('Password').fill(password)
    await page.getByLabel('Password').press('Enter')
    await expect(page.getByText(answer)).toBeVisible()
    await expect(page.getByLabel('User Name')).toHaveValue(name)
    expect(await page.evaluate(() => localStorage.getItem('feathers-jwt'))).toBeNull()
  }
})

test('a session outlives a line that breaks each time while it is renewed', async ({ page, signIn }) => {
  const line = await lineOf(page)
  await signIn('learner1')
  await expect(page.getByText('Welcome, ')).toBeVisible()
  const renewal = /"strategy":"jwt"/
  // The patterns are set before the cut, so that the first renewal after it already meets them.
  // The poll below goes on until the list is empty, that is, until all three losses have happened.
  line.losing = [renewal, renewal, renewal]
  line.cut()
  line.isCut = false
  await expect.poll(() => line.losing, { timeout: 30_000 }).toEqual([])
  await page.getByRole('button', { name: 'Assignment' }).click()
  await expect(page.getByRole('listitem').first()).toBeVisible()
  await expect(page.getByRole('alert')).toBeHidden()

  // The same loss once more, this time while a reloaded page takes up its stored session.
  line.losing = [renewal]
  await page.reload()
  await expect(page.getByRole('listitem').first()).toBeVisible()
})
