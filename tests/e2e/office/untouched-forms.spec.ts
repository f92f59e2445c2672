/*
 * Checks that a form which is opened and saved without a change leaves the stored records equal.
 * Each row of a table gives the form, the account that uses it, a way to open it, its save button
 * and the answers to whatever follows. The loop at the end makes one test of each row and compares
 * the records read before and after the save. Several rows hand the screen an outdated copy of its
 * record, so a form that writes back what it was handed, and not what is stored, fails here.
 */
import type { Page } from '@playwright/test'
import { clockSeconds } from '@records/durations'
import { PRACTICE_OPTIONS } from '@records/work/player-defaults'
import { askingPolitely } from '../../../server/demo/assets/choice/multiple-choice-asking-politely'
import { divisionId } from '../../../server/demo/demo-school'
import { giveHomework } from '../homework'
import { openScreen } from '../open-screen'
import { expect, test } from '../school'
import { signedInCalls } from '../site-calls'
import { press } from '../steps/screen'

// A school of its own: its products get classes.
test.use({ serverSettings: { MAIL_FROM: 'office@green.example' } })

type Calls = Awaited<ReturnType<typeof signedInCalls>>

/**
 * Taken from the exercise itself, so the task and the assignment follow when the demo exercise
 * gets another duration.
 */
const estimated_time = clockSeconds(askingPolitely.content.content.info.duration)
const TASK = { title: 'Manners', product_uid: 'first-steps-in-english', tags: { tags: ['Manners'] }, estimated_time }
const ASSIGNMENT = {
  title: 'For Monday',
  estimated_time,
  defaults: { defaults: { ...PRACTICE_OPTIONS, noofattempts: 5 } },
}

/**
 * Gives an empty object when nothing matches, so a wrong query does not fail here but shows up
 * later as missing fields.
 */
async function first({ call }: Calls, service: string, query: object): Promise<Record<string, unknown>> {
  return (await call('find', service, query)).data[0] ?? {}
}

/** The first Save stores the answers that follow from the birth date. */
const ownProfile = async (page: Page) => {
  // The last press opens the form again, because the test expects an open form, with its save
  // button, once this returns.
  await page.goto('/#/view-profile')
  await press(page, 'Edit Profile', 'Save', 'Edit Profile')
}

/** A record that was handed over before it was last changed. */
const older = (record: object) => ({
  ...record,
  title: 'Old',
  name: { firstname: 'Old' },
  permissions: { permissions: [] },
})

// prettier-ignore
const forms: [form: string, who: string, open: (page: Page, calls: Calls) => Promise<unknown>, save: string, ...answers: string[]][] = [
  ["a learner's own profile", 'learner2', ownProfile, 'Save'],
  ["a trainer's own profile", 'trainer2', ownProfile, 'Save'],
  ["the in-charge's own profile", 'incharge', ownProfile, 'Save'],
  ["a learner's profile", 'incharge', async (page, calls) => {
    // The uid handed over beside the record comes from the fresh reading; `older` replaces only
    // the title, name and permissions, so the ids in the copy still lead to the stored record.
    const [udata1, role] = [await first(calls, 'user-profile', { name: { firstname: 'Diya' } }), await first(calls, 'roles', { title: 'learner' })]
    const exstraparams = { uid: udata1.user_uid, role: 'learner', from: { id: role.uid, value: 'Learner' } }
    await openScreen(page, 'edituserProfile', { udata1: older(udata1), exstraparams })
  }, 'Save'],
  ['a role', 'incharge', async (page, calls) =>
    openScreen(page, 'updaterole', { roledata: older(await first(calls, 'roles', { title: 'staff' })) }), 'Save'],
  ['a permission', 'incharge', async (page, { call }) =>
    openScreen(page, 'updatepermission', { udata: older(await call('create', 'permissions', { title: 'reading' })) }), 'Save'],
  ['a task', 'trainer2', async (page, calls) => {
    // The task is found again by the title in TASK, so the homework has to be given before the
    // look-up.
    await giveHomework(calls, 'learner9', [askingPolitely], {}, TASK)
    await openScreen(page, 'createTask', { task: older(await first(calls, 'tasks', { title: TASK.title })) })
  }, 'Next', 'Save', 'NO'],
  ['a task, the short way', 'trainer2', async (page, calls) => {
    await giveHomework(calls, 'learner9', [askingPolitely], {}, TASK)
    await openScreen(page, 'taskEdit', { taskeditdata: older(await first(calls, 'tasks', { title: TASK.title })) })
  }, 'Submit'],
  ['an assignment', 'trainer2', async (page, calls) => {
    // ASSIGNMENT gives this homework a title of its own, which the look-up below relies on, and
    // five attempts in place of the usual number.
    await giveHomework(calls, 'learner9', [askingPolitely], ASSIGNMENT, TASK)
    await openScreen(page, 'assignTask', { assignment: older(await first(calls, 'assignment', { title: 'For Monday' })) })
  }, 'Save', 'Ok'],
  ['an enumeration', 'incharge', async (page, { call, ...calls }) => {
    const entry = { id: 'planets', name: 'Planets', description: 'Around the sun', type: 'Custom', data: ['Venus', 'Mars'] }
    const { id, keydata } = await first({ call, ...calls }, 'defs', { keyid: 'enumeration' })
    // The list is sent whole: the present entries go first and the new one last, so the other
    // enumerations stay in it.
    await call('patch', 'defs', id, { keydata: [...(keydata as object[]), entry] })
    await openScreen(page, 'editEnumeration', entry.id)
  }, 'Save', 'OK'],
  ['the classes of a product, chosen by hand before', 'incharge', async (page, calls) => {
    const entry = { productId: 'first-steps-in-english', productName: 'First steps', assignedTo: 'selection', assignedClass: [divisionId('IV', 'A')] }
    const { id } = await first(calls, 'defs', { keyid: 'product_to_class' })
    await calls.call('patch', 'defs', id, { keydata: [entry] })
    await openScreen(page, 'editAssignProduct', entry)
  }, 'Save'],
  ['the trainers of a class', 'incharge', async (page) => {
    await page.goto('/#/assignTrainerToClass')
    await page.getByRole('checkbox', { name: 'A', exact: true }).first().check()
  }, 'Assign'],
  ['the class hierarchy, saved once before', 'incharge', async (page) => {
    // This first Update belongs to the preparation, as the records are read only after the form is
    // open again. Waiting for the next address keeps the second goto from cutting the save short.
    await page.goto('/#/editSiteConfig')
    await press(page, 'Update')
    await page.waitForURL('**/schoolManagment')
    await page.goto('/#/editSiteConfig')
  }, 'Update'],
]

/** All that a form could write, but for the log of activities. */
async function recordsOf({ call }: Calls) {
  const names = ['assignment', 'defs', 'permissions', 'roles', 'tasks', 'user-profile', 'user-roles', 'users']
  // toEqual compares lists position by position, so both readings need the same order.
  return Promise.all(names.map((name) => call('find', name, { $limit: -1, $sort: { id: 1 } })))
}

for (const [form, who, open, save, ...answers] of forms) {
  test(`${form} that is opened and saved without a change stays as it is`, async ({ page, server, signIn }, {
    project,
  }) => {
    test.skip(project.name !== 'desktop', 'The width plays no part')
    // The first connection prepares records as the person under test. The second reads them as the
    // in-charge in each row, so the comparison does not depend on what a learner or trainer may
    // see.
    const [own, office] = [await signedInCalls(server, who), await signedInCalls(server, 'incharge')]
    await signIn(who)
    await open(page, own)
    await expect(page.getByRole('button', { name: save, exact: true })).toBeEnabled()
    // Whatever the form loads or writes on opening has to be over before the first reading, or it
    // would count as a change made by the save.
    await page.waitForLoadState('networkidle')

    const before = await recordsOf(office)
    await press(page, save, ...answers)
    // The form is left once its save is through. Reading the records while the button still shows
    // could compare them before anything was written, and pass for no reason.
    await expect(page.getByRole('button', { name: save, exact: true })).toBeHidden()
    expect(await recordsOf(office)).toEqual(before)
    own.close()
    office.close()
  })
}
