import type { ClassLabel } from '@records/school/class-hierarchy'
import { twoDigit } from '@records/durations'
import type { UserProfile } from '@records/people/user-profile'
import { isRole } from '@/store/who'

const NAME = ['FirstName*', 'MiddleName', 'LastName', 'Gender*'] as const
const DATES = ['BirthDay', 'BirthMonth', 'BirthYear', 'JoinDay', 'JoinMonth', 'JoinYear'] as const
const ACCOUNT = ['Username*', 'Password*'] as const

const LEARNER_COLUMNS = ['GRNO', ...NAME, ...DATES, 'Rollno', 'Class*', ...ACCOUNT] as const
const PARENT_COLUMNS = [...NAME, ...DATES, ...ACCOUNT] as const
const STAFF_COLUMNS = [...PARENT_COLUMNS, 'Designation'] as const

type Column = (typeof LEARNER_COLUMNS | typeof STAFF_COLUMNS)[number]
/** A line of the file, by its columns. */
type Cells = Partial<Record<Column, string>>

/** The header of the import file of a role, by the role's title. */
export function columnsOf(role: string): readonly Column[] {
  if (isRole(role, 'learner')) return LEARNER_COLUMNS
  return isRole(role, 'parent') ? PARENT_COLUMNS : STAFF_COLUMNS
}

export interface ImportedPerson {
  /** Without the school's alias. */
  username: string
  password: string
  profile: Partial<UserProfile>
}

export interface CheckedFile {
  people: ImportedPerson[]
  /** One message for each row that is refused. */
  refused: string[]
}

/** Undefined when the header is another one. `classes` have the labels of files: "IV->B". The format knows no quoting. */
export function processData(
  text: string,
  role: string,
  classes: ClassLabel[],
  now = new Date(),
): CheckedFile | undefined {
  const columns = columnsOf(role)
  const lines = text
    .replace(/^\uFEFF/, '')
    .replace(/\r?\n$/, '')
    .split(/\r?\n/)
  const [header = [], ...rows] = lines.map((line) => line.split(','))
  if (columns.some((column, place) => header[place] !== column)) return undefined

  const checked: CheckedFile = { people: [], refused: [] }
  rows.forEach((row, index) => {
    const cells: Cells = Object.fromEntries(columns.map((column, place) => [column, row[place] ?? '']))
    const read = faultOfWriting(Object.values(cells)) ?? readPerson(cells, classes, now.getFullYear())
    if (typeof read === 'string') checked.refused.push(`Record No.${index + 1}) ${read}`)
    else checked.people.push(read)
  })
  return checked
}

/** A spreadsheet may write letters in another way, and puts a cell with a comma in quotes: the rest would be misread. */
function faultOfWriting(cells: string[]): string | undefined {
  if (cells.some((cell) => cell.includes('\uFFFD'))) return 'A letter is unreadable: save the file as CSV UTF-8'
  if (cells.some((cell) => cell.startsWith('"'))) return 'A cell is in quotes: write it without commas and quotes'
  return undefined
}

/** The person, or why the row is refused. */
function readPerson(cells: Cells, classes: ClassLabel[], thisYear: number): ImportedPerson | string {
  const { 'FirstName*': firstname, 'Gender*': writtenGender, 'Class*': label } = cells
  const [username, password] = ACCOUNT.map((column) => cells[column]?.trim())
  const isLearner = label !== undefined
  if (!firstname || !writtenGender || label === '' || !username || !password) {
    return `FirstName, Gender, ${isLearner ? 'Class, ' : ''}Username & Password should not be empty`
  }
  const gender = (['Male', 'Female'] as const).find((known) => known.toLowerCase() === writtenGender.toLowerCase())
  if (!gender) return 'Gender is Not Valid'
  const birthday = readDay([cells.BirthDay, cells.BirthMonth, cells.BirthYear], thisYear)
  if (birthday === undefined) return 'Birth-Date is Not Valid'
  const joining_date = readDay([cells.JoinDay, cells.JoinMonth, cells.JoinYear], thisYear)
  if (joining_date === undefined) return 'Join-Date is Not Valid'
  const belongs_to = classes.find((known) => known.label === label)?.value
  if (isLearner && !belongs_to) return 'Class is Not Valid'

  const name = { firstname, middlename: cells.MiddleName, lastname: cells.LastName }
  const ofRole = isLearner
    ? { gr_no: cells.GRNO, belongs_to, roll_no: Number.parseInt(cells.Rollno ?? '', 10) || 0 }
    : { designation: cells.Designation?.trim() }
  return { username, password, profile: { name, gender, birthday, joining_date, ...ofRole } }
}

/** Day, month and year as a calendar day. Null where one of them is missing; undefined for a day that cannot be. */
function readDay(written: (string | undefined)[], thisYear: number): string | null | undefined {
  const [day = NaN, month = NaN, shortYear = NaN] = written.map((cell) => Number.parseInt(cell ?? '', 10))
  const year = shortYear >= 0 && shortYear < 100 ? 1900 + shortYear : shortYear
  // What is missing is taken as kindly as it can be: a leap year, a long month.
  const lastDay = new Date(year || 2000, month || 1, 0).getDate()
  if (month < 1 || month > 12 || day < 1 || day > lastDay || year < 0 || year > thisYear) return undefined
  if ([day, month, year].some(Number.isNaN)) return null
  return `${String(year).padStart(4, '0')}-${twoDigit(month)}-${twoDigit(day)}`
}
