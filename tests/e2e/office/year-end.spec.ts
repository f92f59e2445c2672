/*
 * Takes a school through the change of year in one long test: the term is stopped, learners are
 * promoted, kept back or passed out, standard V is divided anew, and the next term begins. Each
 * stage works on what the one before it left, so their order matters. The in-charge works on one
 * page and a learner on another, while the `office` fixture reads and prepares records without the
 * screens.
 */
import { expect } from '../school'
import { changeNode, moveAll, openEditor, takeTermStep } from '../steps/classes'
import { logIn } from '../steps/people'
import { choose, field, press, sees } from '../steps/screen'
import { isAccessible, test } from './office'

test.skip(({ isMobile }) => !isMobile, 'Once is enough for this long road')

test('a term is closed and the next one opened, with nobody lost and nobody locked out', async ({
  page,
  browser,
  baseURL,
  office: { call, find, person },
  signIn,
}) => {
  // Triples the timeout of this test.
  test.slow()
  // He stays pending to the end: no screen lists him, and his standard does not pass out.
  const deactivated = await person('Tenzin')
  // With null in place of an id, the query after the data picks the user; the profile below is
  // patched by its own id.
  await call('patch', 'users', null, { status: false }, { uid: deactivated?.user_uid })
  await call('patch', 'user-profile', deactivated?.id, { belongs_to: 'rbtn_school_0_iv_b' })

  await signIn('incharge')
  await openEditor(page)
  // Gives V the third division, C, which is filled when the learners are distributed.
  await changeNode(page, 'V', 'Add Node/Branch')
  await press(page, 'Update')
  await page.waitForURL('**/schoolManagment')

  await takeTermStep(page, 'Stop Term')
  await press(page, 'Confirm')
  // Polled, because the press on Confirm does not wait for the records to change.
  await expect.poll(() => person('Aarav')).toMatchObject({ status: 'pending' })
  const learner = await browser.newPage({ baseURL })
  await learner.goto('/')
  await logIn(learner, 'learner1@green', 'green-1234')
  await sees(learner, 'Site term stopped')

  await page.goto('/#/termCloseDash')
  // Tried too early on purpose: nobody has been promoted yet, and the activation has to be
  // refused.
  await press(page, 'Activate Term')
  await sees(page, 'New term not ready for activation')
  await isAccessible(page)

  await takeTermStep(page, 'Promote')
  await moveAll(page, 'IV-A', 'V-A')
  await moveAll(page, 'IV-B', 'V-A')
  await choose(page, 'From:', 'V-A')
  await field(page, 'Patel Dev').check()
  await press(page, 'Keep Back')
  await press(page, 'yes')
  await expect(page.getByRole('listitem').filter({ hasText: 'Patel Dev' })).toContainText('Kept back')
  await isAccessible(page)

  await takeTermStep(page, 'Passout')
  await choose(page, 'Standard', 'V')
  // C was only added above and nobody was moved into it, so A and B are the divisions to pass out.
  await choose(page, 'Divisions', 'A', 'B')
  await isAccessible(page)
  await press(page, 'Passout')
  await sees(page, 'All learners promoted')
  await page.goto('/#/userslist')
  await press(page, 'Learner')
  await choose(page, 'Select Class', 'V-A')
  await press(page, 'Go')
  await expect(page.getByRole('listitem').filter({ hasText: 'Riya' })).toContainText('Passed out')

  await takeTermStep(page, 'Distribute Learners')
  await page.getByRole('radio', { name: 'V', exact: true }).click()
  await sees(page, 'Select Learners [7]')
  await field(page, 'All').check()
  await isAccessible(page)
  await press(page, 'Auto Distribute')
  // The seven selected learners are spread as evenly as they go: 3 + 2 + 2, with the odd one in A.
  for (const division of ['A [3]', 'B [2]', 'C [2]']) await sees(page, division)
  await press(page, 'Allot Roll No')
  await sees(page, 'Roll-No. Assigned Successfully')

  await page.goto('/#/hDashboard')
  await press(page, 'Cancel')
  await takeTermStep(page, 'Activate Term')
  await field(page, 'Academic Name').fill('Next year')
  // The name alone is not enough; without an end date the term is refused.
  await press(page, 'Add')
  await sees(page, 'Please Select valid date.')
  await page.getByRole('button', { name: 'End Date' }).click()
  await page.locator('.q-date').getByText('28', { exact: true }).click()
  await press(page, 'Add')
  await sees(page, 'New Term Activated.')
  await expect(page.getByRole('button', { name: 'Stop Term' })).toBeVisible()
  await isAccessible(page)
  // toMatchObject wants lists of equal length, so there are exactly two terms: the closed one is
  // kept, and the new one follows it.
  expect((await find('defs', { keyid: 'academicTerm' }))[0]?.keydata).toMatchObject([
    { active: false },
    { active: true },
  ])
  // The status was 'pending' while the term was stopped and is empty again now.
  expect(await person('Aarav')).toMatchObject({ status: '', belongs_to: 'rbtn_school_0_v_a', roll_no: 2 })

  // In IV-B only the deactivated learner is left; V-C has two.
  await page.goto('/#/assignTask')
  for (const division of ['B', 'C']) await field(page, division).first().check()
  await expect(page.getByRole('region', { name: 'Learner List' }).getByRole('listitem')).toHaveCount(2)

  // The page that was turned away during the stop is used again, now to show the new standard and
  // the work of the old year.
  await signIn('learner1', learner)
  await learner.goto('/#/view-profile')
  await expect(learner.getByRole('definition').getByText('V', { exact: true })).toBeVisible()
  await learner.goto('/#/assignmentReport')
  await press(learner, 'Filter Task')
  await learner.getByRole('textbox', { name: 'Search' }).fill('Plants and what they need')
  await learner.keyboard.press('Enter')
  await learner.getByRole('button', { name: 'Plants and what they need' }).click()
  await sees(learner, 'From seed to sunflower')
})
