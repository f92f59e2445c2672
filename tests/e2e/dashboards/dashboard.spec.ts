/*
 * Signs in as people of different roles and checks what they meet: the tiles of their menu, the
 * way down into a screen and back, the counts on the in-charge's dashboard, and the end of a
 * session. The first and the last test are made from tables, so one more role or one more way of
 * signing out is one more row. Each test signs in for itself and relies on nothing that another
 * has left behind.
 */
import { accessibilityFaults } from '../accessibility'
import { expect, test } from '../school'

for (const [name, tiles] of Object.entries({
  incharge: ['School', 'Users', 'Course', 'Library', 'Task', 'Assignment', 'Evaluate', 'Report'],
  trainer1: ['Users', 'Course', 'Library', 'Task', 'Assignment', 'Evaluate', 'Report'],
  staff1: ['Users', 'Course', 'Library', 'Report'],
  learner1: ['Course', 'Library', 'Assignment', 'Report'],
})) {
  test(`${name} lands on the menu of the own role`, async ({ page, signIn }) => {
    await signIn(name)
    // An array compares the buttons one by one, so a tile too many, a tile missing or another
    // order fails as well.
    await expect(page.getByRole('navigation').getByRole('button')).toHaveText(tiles)
    await expect(page.getByText('Green Valley School')).toBeVisible()
    expect(await accessibilityFaults(page)).toEqual([])
  })
}

test('the menu leads down to a screen, and a reload stays there', async ({ page, signIn }) => {
  await signIn('incharge')
  const menu = page.getByRole('navigation')
  const heading = menu.getByRole('heading')
  const back = menu.getByRole('button', { name: 'Back' })

  await menu.getByRole('button', { name: 'School' }).click()
  await menu.getByRole('button', { name: 'Configure' }).click()
  await expect(heading).toHaveText('Main Menu > School > Configure')
  // Each Back takes one level off the path in the heading, and at the top the button itself goes
  // away.
  await back.click()
  await expect(heading).toHaveText('Main Menu > School')
  await back.click()
  await expect(heading).toHaveText('Main Menu')
  await expect(back).toBeHidden()

  await menu.getByRole('button', { name: 'Users' }).click()
  await expect(page).toHaveURL(/#\/userslist$/)
  // A reload drops what the page held in memory, so the greeting and the same address show that
  // session and place were both restored.
  await page.reload()
  await expect(page.getByText('Welcome, Meera Iyer')).toBeVisible()
  await expect(page).toHaveURL(/#\/userslist$/)
  await page.getByRole('button', { name: 'Dashboard', exact: true }).click()
  await expect(menu.getByRole('button')).toHaveCount(8)
})

test("the in-charge's own dashboard counts the school, and its tiles lead on", async ({ page, signIn }) => {
  await signIn('incharge')
  await page.goto('/#/hDashboard')
  const figures = page.getByRole('list', { name: 'Statistics' }).getByRole('listitem')
  // Two digits and then something else: 02 passes, 025 does not.
  await expect(figures.filter({ hasText: 'Trainers' }).first()).toHaveText(/^02\D/)
  await page.getByRole('button', { name: 'Course' }).click()
  await expect(page.getByRole('heading', { name: 'Products' })).toBeVisible()

  await page.goto('/#/hodeSubDashboard')
  await page.getByRole('button', { name: 'Term Closing' }).click()
  await expect(page).toHaveURL(/#\/termCloseDash$/)
  await page.goBack()
  await page.getByRole('button', { name: 'Configure' }).click()
  await expect(page).toHaveURL(/#\/schoolManagment$/)
})

for (const { where, isOffline } of [
  { where: 'here and on the server', isOffline: false },
  { where: 'on this device while the server is out of reach', isOffline: true },
]) {
  test(`signing out ends the session ${where}`, async ({ page, context, signIn }) => {
    await signIn('learner1')
    await expect(page.getByText('Welcome, Aarav Kulkarni')).toBeVisible()
    await context.setOffline(isOffline)
    await page.getByRole('button', { name: 'Profile and Logout' }).click()
    await page.getByText('Logout').click()
    // One line for both rows: offline the notice has to appear, online it must not.
    await expect(page.getByText('The server could not be told')).toBeVisible({ visible: isOffline })
    // The way to the login screen asks the server first, and gives up after five seconds.
    await expect(page.getByLabel('User Name')).toBeVisible()

    // Online again, so that the login screen cannot be put down to the missing connection.
    await context.setOffline(false)
    await page.goto('/#/dashboard')
    await expect(page.getByLabel('User Name')).toBeVisible()
    expect(await page.evaluate(() => localStorage.getItem('feathers-jwt'))).toBeNull()
  })
}
