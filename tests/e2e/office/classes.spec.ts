/*
 * Rebuilds a demo school as its in-charge, then checks both the tree on the page and the records
 * behind it. Calls through `office` go straight to the server, past the page: they prepare a
 * state, make a rival change, or read what was stored. The steps of a test build on each other, so
 * classes named or added early on are expected again further down, and a changed step shifts the
 * trees expected after it.
 */
import type { ClassNode, DefRecord } from '@records/school/def-record'
import type { Page } from '@playwright/test'
import { demoProduct, demoProducts } from '../../../server/demo/course'
import { expect } from '../school'
import { changeNode, openEditor } from '../steps/classes'
import { enterPasscode, setCredentials } from '../steps/people'
import { choose, field, press, sees } from '../steps/screen'
import { isAccessible, test } from './office'

test.skip(({ isMobile }) => isMobile, 'Each of these starts a server of its own')

/** The names in the tree, as they follow each other. */
const showsTree = (page: Page, names: string) => expect(page.locator('.node > .name')).toHaveText(names.split(', '))

/**
 * Enter hands over one name at a time, and the same field is then filled again for the next.
 */
async function addMembers(page: Page, ...members: string[]) {
  for (const member of members) {
    await page.getByRole('combobox', { name: 'Add new member' }).fill(member)
    await page.keyboard.press('Enter')
  }
}

test('a school is generated, and its classes are named from an enumeration', async ({ page, office, signIn }) => {
  const [given] = await office.find('defs', { keyid: 'product_to_class' })
  const { id, keydata } = given as unknown as DefRecord<'product_to_class'>
  // The patch sends the whole list back, so the entries are copied in full and differ in
  // `assignedTo` alone.
  const chosen = keydata.map((entry) => ({ ...entry, assignedTo: 'selection' }))
  await office.call('patch', 'defs', id, { keydata: chosen })

  await signIn('incharge')
  await page.goto('/#/school-setup')
  await sees(page, 'Roman Numerals')
  await press(page, 'Go')
  await press(page, 'Save')
  await field(page, 'Class: I - A').fill('3')
  await isAccessible(page)
  await press(page, 'Generate Passcodes')
  await sees(page, 'have 12 learner(s)')
  await press(page, 'Confirm')
  await showsTree(page, 'Green Valley School, I, A, B, II, A, B, III, A, B')
  await isAccessible(page)

  await page.goto('/#/enumeration')
  await press(page, 'Add Enumeration')
  await page.getByLabel('Names of Planets').fill('Planets')
  await page.getByLabel('Sub-category').fill('Around the sun')
  // The second "Venus" is refused, which is why the enumeration counts two members further down
  // and not three.
  await addMembers(page, 'Mercury', 'Venus', 'Venus')
  await sees(page, '"Venus" already in list')
  await isAccessible(page)
  await press(page, 'Create Enumeration')
  await press(page, 'OK')
  await sees(page, '(2 members)')
  await isAccessible(page)

  await openEditor(page)
  await changeNode(page, 'I', 'Add Node/Branch')
  await changeNode(page, 'I', 'Edit Enumeration')
  await choose(page, 'Enumeration', 'Planets')
  await page.getByRole('dialog').getByRole('button', { name: 'Update' }).click()
  await press(page, 'OK')
  // The refusal leaves Mercury in the tree, and the editor stays open for the changes that follow.
  await press(page, 'Remove Mercury')
  await sees(page, 'You Can not Remove because of it has learner.')
  await press(page, 'OK')
  // Several classes are called B; the last one in the tree belongs to III, so that is the one that
  // goes.
  await page.getByRole('button', { name: 'Remove B' }).last().click()
  await press(page, 'OK')
  await isAccessible(page)
  await press(page, 'Update')
  await page.waitForURL('**/schoolManagment')
  await showsTree(page, 'Green Valley School, I, Mercury, Venus, 3, II, A, B, III, A')

  await page.goto('/#/enumeration')
  await page.getByRole('button', { name: 'Planets' }).click()
  await press(page, 'Edit Enumeration')
  await page.getByRole('combobox', { name: 'Add new member' }).click()
  // The enumeration has two members, so two strokes in the empty field take both away. Mars and
  // Earth then stand in the first and second place.
  for (const key of ['Backspace', 'Backspace']) await page.keyboard.press(key)
  await addMembers(page, 'Mars', 'Earth')
  await page.getByLabel('Names of Planets').fill('Our Planets')
  await press(page, 'Save')
  await press(page, 'OK')
  // The tree is saved once more without a change of its own, before the new names are looked for
  // in it.
  await openEditor(page)
  await press(page, 'Update')
  await page.waitForURL('**/schoolManagment')
  await sees(page, '[Our Planets]')
  await page.goto('/#/enumeration')
  await page.getByRole('button', { name: 'Our Planets' }).click()
  await isAccessible(page)
  await press(page, 'Delete Enumeration')
  await press(page, 'OK')
  await sees(page, 'Deleted successfully')
  await page.goto('/#/schoolManagment')
  // The classes keep the names they got from the enumeration even after it has been deleted.
  await showsTree(page, 'Green Valley School, I, Mars, Earth, 3, II, A, B, III, A')

  const accounts = await office.find('users', { passcode: { $ne: '' } })
  expect(accounts).toHaveLength(3)
  await page.goto('/')
  await enterPasscode(page, String(accounts[0]?.passcode))
  await setCredentials(page, 'tara', 'green-1234')
  await expect(page.getByRole('button', { name: 'Login' })).toBeVisible()
  await signIn('tara')
  await page.goto('/#/view-profile')
  // The account's class has gone from A to Mercury to Mars, and its learner has followed it
  // through each renaming.
  await sees(page, 'Mars')
  await page.goto('/#/products')
  await expect(page.getByRole('button', { name: demoProduct.productName })).toBeVisible()
})

test('classes get products and trainers, learners a parent or a certificate', async ({ page, office, signIn }) => {
  // The defaults satisfy the type checker, for which an element of the list may be undefined.
  const [product = '', otherProduct = ''] = demoProducts.map(({ productName }) => productName)

  await signIn('incharge')
  await page.goto('/#/assignProduct')
  await press(page, product)
  await sees(page, 'V-B')
  await isAccessible(page)
  await press(page, 'Edit')
  await choose(page, 'Classes Assigned', 'IV-A', 'IV-B', 'V-A')
  await isAccessible(page)
  await press(page, 'Save')
  await sees(page, 'Assigned Classes are saved.')
  // The tree is saved unchanged after the products were assigned. Should that save drop the
  // assignments, the product checks at the end of the test would notice.
  await openEditor(page)
  await press(page, 'Update')
  await page.waitForURL('**/schoolManagment')

  await page.goto('/#/assignTrainerToClass')
  await page.getByRole('checkbox').first().check()
  await choose(page, 'Trainer', 'Kavita Nair', 'Joseph Pereira')
  await isAccessible(page)
  await press(page, 'Assign')
  // An array of texts has to fit in number and order too: four labels, each written as a JSON list
  // with one name.
  await expect(page.locator('.node i.soft')).toHaveText(
    ['Joseph Pereira', 'Kavita Nair', 'Joseph Pereira', 'Joseph Pereira'].map((name) => `["${name}"]`),
  )

  await page.goto('/#/assignLearnerToParent')
  await page.getByLabel('Menon Diya (Username: learner2@green)').check()
  await choose(page, 'Assign to:', 'Kulkarni Anita')
  await isAccessible(page)
  await press(page, 'assign')
  await press(page, 'yes')
  await expect(page.getByLabel('Menon Diya')).toBeDisabled()
  await page.getByRole('button', { name: 'Remove Kulkarni Anita' }).first().click()
  await press(page, 'Confirm')
  await expect(page.getByLabel('Kulkarni Aarav')).toBeEnabled()
  // `map` also passes the index and the array, which `person` ignores. The results keep the order
  // of the names, whichever answer comes first.
  const [parent, aarav, diya, riya] = await Promise.all(['Anita', 'Aarav', 'Diya', 'Riya'].map(office.person))
  // Arrays inside `toMatchObject` must have equal length, so the parent has exactly these two
  // children, Riya before the newly assigned Diya, and the empty list means that Aarav has no
  // parent left.
  expect([parent, aarav, diya].map((one) => one?.care_of)).toMatchObject([
    { childs: [riya?.user_uid, diya?.user_uid] },
    { parents: [] },
    { parents: [parent?.user_uid] },
  ])

  await page.goto('/#/issueLC')
  await press(page, 'Filter Task')
  // Typing key by key runs the field's input handling at each stroke. The blank at the end is
  // dropped, and "ULK" finds "Kulkarni" whatever the case.
  await page.getByRole('textbox', { name: 'Search' }).pressSequentially('ULK ')
  await expect(page.getByRole('textbox', { name: 'Search' })).toHaveValue('ULK')
  await expect(page.getByRole('button', { name: 'RollNo' })).toHaveText([/Kulkarni Aarav/, /Kulkarni Riya/])
  await isAccessible(page)
  await page.getByRole('button', { name: 'Riya' }).click()
  await press(page, 'Issue LC')
  await press(page, 'Confirm')
  await page.waitForURL('**/issueLC')
  expect(await office.person('Riya')).toMatchObject({ status: 'lc' })

  await signIn('learner10')
  await page.goto('/#/products')
  await expect(page.getByRole('button', { name: product })).toBeVisible()
  await signIn('learner1')
  await page.goto('/#/products')
  await expect(page.getByRole('main').getByRole('heading', { name: otherProduct })).toBeVisible()
})

test('what somebody else has changed meanwhile is loaded again, and nothing typed is lost unasked', async ({
  page,
  office,
  signIn,
}) => {
  const [found] = await office.find('defs', { keyid: 'class_hierarchy' })
  const { id, keydata } = found as unknown as DefRecord<'class_hierarchy'>
  // Each call starts from the tree as it was read at the beginning of the test, not from the
  // current one. A second call therefore overwrites whatever was saved in between.
  async function addClass(value: string) {
    const tree = structuredClone(keydata)
    // The second child at this level is V, so the new class appears after V's A and B.
    const standard = tree.children[0]?.children[1] as ClassNode
    standard.children.push({ id: `${standard.id}_${value}`, value, isClass: true, children: [], child_enum: '' })
    await office.call('patch', 'defs', id, { keydata: tree })
  }
  const update = () => press(page, 'Update')

  await signIn('incharge')
  await openEditor(page)
  await changeNode(page, 'IV', 'Add Node/Branch')
  // The rival change reaches the server while the editor still holds an unsaved C under IV.
  await addClass('New')
  await update()
  await sees(page, 'It has been changed meanwhile.')
  await press(page, 'Cancel')
  // Cancel keeps the typed C and does not yet show the rival's class.
  await showsTree(page, 'Green Valley School, IV, A, B, C, V, A, B')
  await update()
  await press(page, 'Load again')
  // Loading again is the choice that gives up C: the tree now has New under V, and C must be added
  // a second time.
  await showsTree(page, 'Green Valley School, IV, A, B, V, A, B, New')
  await changeNode(page, 'IV', 'Add Node/Branch')
  await update()
  await page.waitForURL('**/schoolManagment')
  await showsTree(page, 'Green Valley School, IV, A, B, C, V, A, B, New')

  await press(page, 'Edit Class Hierarchy', 'Confirm')
  await page.waitForURL('**/editSiteConfig')
  await page.goto('/#/assignProduct')
  // Waiting until the tree has gone makes sure that the editor is closed before the record changes
  // behind it.
  await expect(page.locator('.node')).toHaveCount(0)
  await addClass('Newer')
  await page.goBack()
  // C and New are both missing, because `addClass` wrote the first tree plus Newer. Going back
  // must show that, not the tree the editor had before.
  await showsTree(page, 'Green Valley School, IV, A, B, V, A, B, Newer')
})
