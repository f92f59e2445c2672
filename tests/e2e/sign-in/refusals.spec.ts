/*
 * Checks what a learner sees when the server refuses an answer, once because the account was
 * switched off and once because the exam is already taken. `newLearner` creates the person and the
 * homework through calls of the in-charge, and its `records` reads the stored attempts. The screen
 * can so be compared with what the server has kept.
 */
import type { Page } from '@playwright/test'
import { askingPolitely } from '../../../server/demo/assets/choice/multiple-choice-asking-politely'
import { flyingAnimals } from '../../../server/demo/assets/choice/multiple-choice-flying-animals'
import { giveHomework } from '../homework'
import { expect, test } from '../school'
import { signedInCalls } from '../site-calls'

test.skip(({ isMobile }) => isMobile, 'The width makes no difference')

/** A learner of this test alone, with homework. */
async function newLearner(server: string, isexam = false) {
  const office = await signedInCalls(server, 'incharge')
  // The tests of a worker share one server, so a random name keeps the records of one run apart
  // from those of others.
  const name = `pupil-${crypto.randomUUID()}`
  const roles = await office.call('find', 'roles', { title: 'learner' })
  const { user_uid: uid } = await office.call('create', 'user-profile', {
    user_uid: roles.data[0]?.uid,
    name: { firstname: 'Isha' },
    userName: `${name}@green`,
    password: 'green-1234',
  })
  const target = await giveHomework(office, name, [flyingAnimals, flyingAnimals, askingPolitely], { isexam })
  // Each call asks the server again, which lets `expect.poll` wait for an answer to arrive.
  const records = async () => (await office.call('find', 'user-logs', { verb: 'attemptAssignment', target })).data
  return { office, name, uid, records }
}

/** Told, it is sent: a refusal may come before the next press. */
async function answer(page: Page) {
  await page.getByRole('radio', { name: 'the parrot' }).click()
  await page.getByRole('button', { name: 'Submit' }).click()
}

test('a refused session leads to the login with its reason, and the answer waits', async ({ page, server, signIn }) => {
  const { office, name, uid, records } = await newLearner(server)
  const setActive = (status: boolean) => office.call('patch', 'users', {}, { status }, { uid })
  await signIn(name)
  await page.getByRole('button', { name: 'Assignment' }).click()
  await page.getByRole('button', { name: 'Homework' }).click()
  await expect(page.getByText('Page 1 of 3')).toBeVisible()

  // The learner is switched off with the homework already open, so it is the sent answer that
  // meets the refusal.
  await setActive(false)
  await answer(page)
  await expect(page.getByText('User is inactive!')).toBeVisible()
  await expect(page.getByLabel('User Name')).toBeVisible()

  await setActive(true)
  await signIn(name)
  // Nothing is answered a second time. The one record is the refused answer, kept and sent after
  // the new login.
  await expect.poll(records).toHaveLength(1)
  office.close()
})

test('an exam is sat once, in however many tabs it is opened', async ({ page, context, server, signIn }) => {
  test.slow()
  const { office, name, records } = await newLearner(server, true)
  await signIn(name)
  // Tabs of one context share the session, so one sign-in serves all three.
  const [second, third] = [await context.newPage(), await context.newPage()]
  for (const tab of [page, second, third]) {
    await tab.goto('/#/dashboard')
    await tab.getByRole('button', { name: 'Assignment' }).click()
    await expect(tab.getByRole('button', { name: 'Homework' })).toBeVisible()
  }
  // The third tab stays on its list, loaded before the answer. It tries to open the exam
  // afterwards, while the second already has it open.
  for (const tab of [page, second]) {
    await tab.getByRole('button', { name: 'Homework' }).click()
    await expect(tab.getByText('Page 1 of 3')).toBeVisible()
  }
  await answer(page)
  // The first answer must be stored before the other tabs go on, or they would have nothing to be
  // refused for.
  await expect.poll(records).toHaveLength(1)

  await third.getByRole('button', { name: 'Homework' }).click()
  await expect(third.getByText('You can not resume/ restart this exam.')).toBeVisible()
  await answer(second)
  await expect(second.getByRole('dialog')).toContainText('This exam has been sat already')
  await second.getByRole('button', { name: 'done' }).click()
  await expect(second.getByRole('tab', { name: 'Pending' })).toBeVisible()
  // The second tab's answer was refused and must not have added a record.
  expect(await records()).toHaveLength(1)
  office.close()
})
