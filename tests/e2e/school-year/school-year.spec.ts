/*
 * Drives one school through a whole year in the browser, from a server without a school to the
 * first days of the next term. The office, the teacher and a learner's phone each have a page of
 * their own, and what one of them enters is looked for on the screens of the others. The steps
 * share one server and must run in this order: classes, people, tasks, answers, ratings, reports,
 * then the change of term. Marks earned early come back in later sums, so a changed answer or
 * rating alters the expected numbers further down.
 */
import { expect } from '@playwright/test'
import { families, follow } from '../exercises/walk'
import { signInAs, signInFromCard } from '../set-up/new-school'
import { moveAll, openEditor, takeTermStep } from '../steps/classes'
import { importFile, logIn, readPasscode } from '../steps/people'
import { choose, field, openRow, press, sees } from '../steps/screen'
import {
  addTwoUnder,
  comeInByPasscode,
  COMMENT,
  endNextMonth,
  evaluate,
  expectFigures,
  finishAssignment,
  giveToClass,
  goTo,
  openReport,
  PASSWORD,
  toggleProduct,
} from './chores'
import { test } from './empty-school'

test.skip(({ isMobile }) => !isMobile, 'The learners have the phone; the office and the teacher bring their desktops')
test.describe.configure({ timeout: 480_000 })
// Without a limit for single actions, a button that does not appear would use up the eight minutes
// of the whole test before anything failed.
test.use({ actionTimeout: 30_000 })

const CHOICE = 'Which animal can fly?'
const GAME = 'Spell what you see'
const RECORDING = 'At the bookshop'
const BOOK = 'The lost kite'

/**
 * Columns count by their commas: after `female` come seven empty fields, from BirthDay to Rollno,
 * so that `I->A` falls under Class*. One comma less would shift class, user name and password to
 * the left. Omar goes into II-A, the class that passes out at the end of the term.
 */
const LEARNERS = `GRNO,FirstName*,MiddleName,LastName,Gender*,BirthDay,BirthMonth,BirthYear,JoinDay,JoinMonth,JoinYear,Rollno,Class*,Username*,Password*
,Isha,,Rao,female,,,,,,,,I->A,isha,${PASSWORD}
,Omar,,Ali,male,,,,,,,,II->A,omar,${PASSWORD}`

test('a school year, on screens alone: from an empty server to the next term', async ({ office, teacher, learner }) => {
  const [desk, phone] = [teacher.page, learner.page]

  // Takes the recipe from the first family that lists the exercise and follows it on the phone. A
  // name that no family lists fails here with that name, before anything is pressed.
  async function play(exercise: string) {
    const recipe = families.find(({ recipes }) => exercise in recipes)?.recipes[exercise]
    if (!recipe) throw new Error(`${exercise} has no recipe`)
    await follow(recipe, learner)
  }

  await test.step('The server becomes a school', async () => {
    await office.goto('/')
    await office.getByRole('radio', { name: 'Product setup from local device' }).click()
    await press(office, 'Verify')
    await signInFromCard(office)
    await expectFigures(office, '00 Trainers', '00 Learners')
  })

  await test.step('It gets two standards of two divisions, and I-A the product', async () => {
    await openEditor(office)
    await addTwoUnder(office, 'Sunrise Public School', 'Set Enumeration', 'Roman Numerals')
    for (const standard of ['I', 'II']) await addTwoUnder(office, standard, 'Add Leaf', 'Alphabet')
    await press(office, 'Update')
    await office.waitForURL('**/schoolManagment')
    // Toggling the other three classes leaves I-A as the one with the product. II-B is toggled a
    // second time in the last step, which gives the product back to it.
    await toggleProduct(office, 'I-B', 'II-A', 'II-B')
  })

  await test.step('Nisha Gill comes to teach I-A', async () => {
    await goTo(office, 'Users', 'Trainer', 'Add User')
    await field(office, 'First Name*').fill('Nisha')
    await field(office, 'Last Name').fill('Gill')
    await press(office, 'Save')
    const passcode = await readPasscode(office, 'Nisha Gill')
    await press(office, 'Close', 'Assign Trainer To Class')
    // Both standards have a division A, so the name matches more than once. The first is that of
    // standard I, which the last line of this step confirms with I-A.
    await office.getByRole('checkbox', { name: 'A', exact: true }).first().check()
    await choose(office, 'Trainer', 'Nisha Gill')
    await press(office, 'Assign')
    await sees(office, '["Nisha Gill"]')
    await comeInByPasscode(desk, passcode, 'nisha')
    await expect(desk.getByText('Classes assigned')).toContainText('I-A')
  })

  await test.step('Isha and Omar come from a file, Veer by his pass code', async () => {
    await goTo(office, 'Users', 'Learner')
    await importFile(office, LEARNERS)
    await sees(office, 'CSV Uploaded')
    await press(office, 'Add User')
    await field(office, 'First Name*').fill('Veer')
    await choose(office, 'Class*', 'I-A')
    await press(office, 'Save')
    await comeInByPasscode(phone, await readPasscode(office, 'Veer'), 'veer')
    await expectFigures(office, '01 Trainers', '03 Learners')
  })

  await test.step('Nisha sets a choice, a game and a recording, and then a book', async () => {
    await goTo(desk, 'Task', 'Add New Task')
    await teacher.press('First words', 'Words and pictures', 'Animals and food', CHOICE, 'Word games', GAME)
    await teacher.press('Everyday English', 'In town', 'At the shop and at the station', RECORDING)
    await giveToClass(teacher, 'First week')

    await goTo(desk, 'Task', 'Add New Task')
    // The book becomes a task of its own, and the type has to be set to Library before the shelf
    // with the book can be pressed.
    await choose(desk, 'Task Type', 'Library')
    await teacher.press('First stories', BOOK)
    await giveToClass(teacher, 'Reading')
  })

  await test.step('Veer answers one question and leaves', async () => {
    await goTo(phone, 'Assignment')
    await openRow(phone, 'First week')
    // This right answer is Veer's one point of three, the 33.33 % of the reports. Waiting for the
    // game's first word makes sure that `Next` has taken effect before he leaves.
    await learner.press('the parrot', 'Submit (1 of 3)', 'OK', 'Next')
    await expect(phone.getByRole('button', { name: 'Word 1 of 4' })).toBeVisible()
    await learner.press('Dashboard', 'Profile and Logout')
    // The match must be exact, because `Profile and Logout` contains the same word.
    await phone.getByText('Logout', { exact: true }).tap()
  })

  await test.step('Isha takes the phone and does it all', async () => {
    await signInAs(phone, 'isha', PASSWORD)
    await learner.press('Assignment')
    await openRow(phone, 'First week')
    for (const exercise of [CHOICE, GAME]) {
      await play(exercise)
      await learner.press('Next')
    }
    await play(RECORDING)
    for (const row of [0, 1]) await phone.getByRole('radio', { name: 'Stars 2' }).nth(row).tap()
    // The recording has no rating yet, so the score adds up the choice and the game alone: 0.67 +
    // 0.67 = 1.34. The 0.9 from the teacher makes it 2.24 later.
    await finishAssignment(learner, 'Your score is 1.34/3')
    await openRow(phone, 'Reading')
    await play(BOOK)
    await finishAssignment(learner, '1 sent to teacher')
    // Four questions are the three of the first week and the book.
    await expectFigures(phone, '02 Assignments Active', '04 Questions Attempted')
  })

  await test.step('Nisha listens and rates', async () => {
    await expectFigures(office, '02 of 02 Evaluations Pending')
    await expectFigures(desk, '02 Tasks Created', '02 Assignments Active', '02 Evaluation Pending')
    // Two ratings make one mark: Good and Perfect give the recording 0.9, Average and Good give
    // the book 0.7.
    await evaluate(desk, 'First week', RECORDING, { 'answer 1': 'Good', 'answer 2': 'Perfect' })
    await evaluate(desk, 'Reading', BOOK, { 'page 2': 'Average', 'page 7': 'Good' })
  })

  // Isha has 0.67 + 0.67 + 0.9 = 2.24 of the three points of the first week, and 0.7 for the book. Veer has 1.
  await test.step('The reports tell the same numbers to everybody', async () => {
    // The locator is looked up anew at each use, so it serves every report opened on this page. An
    // array in `toHaveText` also fixes the number of rows and their order: two learners, Isha
    // first.
    const rows = desk.getByRole('listitem')
    await openReport(desk, 'Reading')
    await expect(rows).toHaveText([/Isha Rao.*\b70[.0]* %/, /Veer.*Attempted Assets:\s+0/])
    await openReport(desk, 'First week')
    // 2.24 of 3 is 74.67 %, and 1 of 3 is 33.33 %. The leader board shows the same values with one
    // decimal.
    await expect(rows).toHaveText([/Isha Rao.*74\.67 %/, /Veer.*33\.33 %/])
    await press(desk, 'Leader Board')
    await expect(rows).toHaveText([/Isha Rao.*74\.7%/, /Veer.*33\.3%/])

    await openReport(office, 'First week')
    await press(office, 'Heatmap')
    await openRow(office, 'Select Class')
    await office.getByRole('menuitem', { name: 'I-A' }).click()
    await expect(office.getByRole('button', { name: 'Q3: 90 %' })).toBeVisible()
    // The class average counts both learners: (2.24 + 1) of 6 points is 54 %.
    await sees(office, '54.00%')

    await openReport(phone, 'First week')
    await sees(phone, 'Score: 2.24')
    await openRow(phone, RECORDING)
    // A tap can miss the table while it slides open.
    await phone.getByRole('region', { name: 'Attempts' }).getByRole('button').press('Enter')
    await sees(phone, COMMENT)
  })

  await test.step('So do the dashboards', async () => {
    await expectFigures(office, '02 of 02 Assignments Active', '00 of 02 Evaluations Pending')
    await expectFigures(desk, '00 Evaluation Pending')
    for (const page of [office, desk]) {
      const board = page.getByRole('region', { name: "Learners' Leader Board" })
      // The board takes both assignments together, four points in all: (2.24 + 0.7) / 4 = 73.5 %
      // for Isha and 1 / 4 = 25 % for Veer.
      await expect(board.getByRole('listitem')).toHaveText([/Isha Rao.*73\.5%/, /Veer.*25%/])
    }
  })

  await test.step('The term ends: I-A moves up to II-B, and Omar passes out', async () => {
    await takeTermStep(office, 'Stop Term')
    await press(office, 'Confirm')
    await expect(office.getByRole('heading', { name: 'Tools', exact: true })).toBeVisible()
    await phone.goto('/')
    // `signInAs` would wait for the dashboard, but here the refusal is what has to appear.
    await logIn(phone, 'isha', PASSWORD)
    await sees(phone, 'Site term stopped')

    await takeTermStep(office, 'Promote')
    // Isha and Veer join Omar's class before it passes out. The two that II-B counts at the end of
    // this step are these two, so passing out must not take them along.
    await moveAll(office, 'I-A', 'II-A')
    await takeTermStep(office, 'Passout')
    await choose(office, 'Standard', 'II')
    await choose(office, 'Divisions', 'A')
    await press(office, 'Passout')
    await sees(office, 'All learners promoted')
    await takeTermStep(office, 'Distribute Learners')
    await office.getByRole('radio', { name: 'II', exact: true }).click()
    await field(office, 'All').check()
    await office.getByRole('radio', { name: 'B [0]' }).click()
    await press(office, 'Move To Class')
    await sees(office, 'B [2]')
    await press(office, 'Allot Roll No')
    await sees(office, 'Roll-No. Assigned Successfully')
  })

  await test.step('In the new term Isha has a new class and her old marks', async () => {
    await office.goto('/#/hDashboard')
    await field(office, 'Academic Name').fill('Second year')
    await press(office, 'Start Date')
    await office.locator('.q-date__today').click()
    // The first calendar has to be gone before the end date is chosen, or a click could land in
    // the old one.
    await expect(office.locator('.q-date')).toBeHidden()
    await endNextMonth(office)
    await press(office, 'Add')
    await sees(office, 'New Term Activated.')

    await signInAs(phone, 'isha', PASSWORD)
    await phone.goto('/#/lDashboard')
    await sees(phone, 'Class: II B, Roll No: 2')
    await openReport(phone, 'First week')
    // The score was earned in I-A and has to survive both the move to II-B and the new term.
    await sees(phone, 'Score: 2.24')
    await goTo(phone, 'Course')
    await sees(phone, 'No Product Assigned.')
    await toggleProduct(office, 'II-B')
    await learner.press('Course', 'First words')
  })
})
