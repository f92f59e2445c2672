/*
 * Checks the files that go out and come in: templates and filled sheets are read back as people or
 * refusals, and exports are compared as text. The import cases build their header from
 * `columnsOf`, so their rows must follow its order of columns.
 */
import { expect, test } from 'vitest'
import { columnsOf, processData } from './import-file'
import { exportText, passcodeText } from './sheets'
import { templateText } from './template'

const classes = [
  { value: 'a', label: '5->A' },
  { value: 'b', label: '5->B' },
]
/**
 * Months count from 0, so today is 1 June 2025 here. That keeps the joining date of 1 January
 * 2026, refused below, in the future whenever the tests run.
 */
const read = (rows: string, role = 'learner') =>
  processData(`${columnsOf(role).join(',')}\n${rows}`, role, classes, new Date(2025, 5))

test.each(['learner', 'Trainer', 'parent'])('the template of %s imports as it is, and as no other role', (role) => {
  const template = templateText(role, classes)
  expect(processData(template, role, classes)).toMatchObject({ people: [{}, {}], refused: [] })
  expect(processData(template, role === 'learner' ? 'staff' : 'learner', classes)).toBeUndefined()
})

test('a file from a spreadsheet is read to its last line', () => {
  const row = '7,Isha,,Rao,FEMALE,31,12,2014,,,,12,5->B, Isha , mango 5 '
  // Has what spreadsheets add: a byte order mark, a column of the user's own, Windows line ends
  // and a last line without an end. The same person comes twice and is read twice; `addCsvData`
  // deals with repeated names later.
  const text = `\uFEFF${columnsOf('learner').join(',')},Notes\r\n${row},new\r\n${row}`
  const isha = {
    username: 'Isha',
    password: 'mango 5',
    profile: {
      name: { firstname: 'Isha', middlename: '', lastname: 'Rao' },
      gr_no: '7',
      gender: 'Female',
      birthday: '2014-12-31',
      joining_date: null,
      roll_no: 12,
      belongs_to: 'b',
    },
  }
  expect(processData(text, 'learner', classes)).toEqual({ people: [isha, isha], refused: [] })
})

// Only one reason is given for each row. The row with ' female' also has 31 April and the unlisted
// class '5-A', yet just the gender is named; the row after it names the birth date and not the
// class. A password of one space counts as empty.
test.each([
  [',Isha,,,Female,,,,,,,,5->A,isha, ', 'FirstName, Gender, Class, Username & Password should not be empty'],
  [',Isha', 'FirstName, Gender, Class, Username & Password should not be empty'],
  [',Isha,,, female,31,4,2014,,,,,5-A,isha,x', 'Gender is Not Valid'],
  [',Isha,,,female,31,4,2014,,,,,5-A,isha,x', 'Birth-Date is Not Valid'],
  [',Isha,,,female,,,,1,1,2026,,5-A,isha,x', 'Join-Date is Not Valid'],
  [',Isha,,,female,,,,,,,,5-A,isha,x', 'Class is Not Valid'],
  [',Ren\uFFFDe,,,female,,,,,,,,5->A,renee,x', 'A letter is unreadable: save the file as CSV UTF-8'],
  [',Isha,,,female,,,,,,,,5->A,isha,"red,blue"', 'A cell is in quotes: write it without commas and quotes'],
])('%s is refused: %s', (row, reason) => {
  expect(read(`${row}\n`)).toEqual({ people: [], refused: [`Record No.1) ${reason}`] })
})

// Null means a person without a birthday, undefined that the row was refused and there is no
// person. An incomplete date gives null as long as its parts are possible: 29 February may exist
// in some year, 30 February in none. Two digits are read as 19xx, so '00' is 1900, which was no
// leap year.
test.each([
  ['29,2,2000', '2000-02-29'],
  [' 2nd,11,09', '1909-11-02'],
  ['29,2,', null],
  ['31,,2014', null],
  ['29,2,1900', undefined],
  ['29,2,00', undefined],
  ['30,2,', undefined],
  [',13,', undefined],
])('born on %s is %s', (cells, day) => {
  expect(read(`Asha,,,female,${cells},,,,asha,x`, 'parent')?.people[0]?.profile.birthday).toBe(day)
})

// The order is that of `classes`, not of the learners, and 'Gone' is left out because class 'c' is
// not listed. An apostrophe keeps '=1+1' a text, and quotes hold the comma inside its cell.
test('learners are exported class by class, and no name shifts a column or is a formula', () => {
  const learner = (uname: string, belongs_to: string) => ({ uname, belongs_to, username: null, passcode: 'k7' })
  expect(exportText([learner('Rao, Isha', 'b'), learner('Gone', 'c'), learner('=1+1', 'a')], classes)).toBe(
    `Name,Username,Passcode,Class\n'=1+1,,k7,5->A\n"Rao, Isha",,k7,5->B\n`,
  )
})

// The two spaces in the name come from the empty middle name.
test('the passcode sheet is separated by tabs', () => {
  const isha = { name: { firstname: 'Isha', middlename: '', lastname: 'Rao' }, passcode: 'k7' }
  expect(passcodeText('Green', [isha], '5-A')).toBe('Institute : Green\nName\tClass\tPasscode\nIsha  Rao\t5-A\tk7\n')
})

test.each([',', ';', '\t'])(
  'no cell begins a formula, whatever it holds and if the file is split at %j',
  (separator) => {
    // Puts a sign that can begin a formula behind each separator, a tab and a line break, some of
    // them after a space or a quote.
    const name = 'Zoya,=1+1, -2; @x;"=3",+4\t=5\n=6'
    const files = [
      passcodeText(name, [{ name: { firstname: name, middlename: '', lastname: '' }, passcode: 'k7' }], name),
      exportText([{ uname: name, username: name, passcode: name, belongs_to: 'a' }], classes),
    ]
    // Splits without regard to quotes, as a program that expects another separator might, so
    // quoting alone does not pass this test.
    const cells = files.join('').split(new RegExp(`[${separator}\n]`))
    expect(cells.filter((cell) => /^[ "]*[=+@-]/.test(cell))).toEqual([])
  },
)
