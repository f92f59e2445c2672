import type { ClassLabel } from '@records/school/class-hierarchy'
import type { ExportedUser } from '@records/people/role-member'
import type { PersonName } from '@records/people/user-profile'
import { csvText } from '@/mixins/files'
import type { SetAside } from './add-people'

/** In these files an empty middle name keeps its blank. */
const written = (name: PersonName | null | undefined) => [name?.firstname, name?.middlename, name?.lastname].join(' ')

/** With `classes` the people are learners: they come class by class, and without a class not at all. */
export function exportText(people: ExportedUser[], classes?: ClassLabel[]): string {
  const header = ['Name', 'Username', 'Passcode']
  const cells = ({ uname, username, passcode }: ExportedUser) => [uname, username, passcode]
  if (!classes) return csvText([header, ...people.map(cells)])
  const lines = classes.flatMap(({ value, label }) =>
    people.filter(({ belongs_to }) => belongs_to === value).map((learner) => [...cells(learner), label]),
  )
  return csvText([[...header, 'Class'], ...lines])
}

/** To be cut up and handed out. Learners have their class on every line. */
export function passcodeText(
  schoolName: string,
  people: { name: PersonName | null | undefined; passcode: string | null }[],
  className?: string,
): string {
  const ofClass = (text: string) => (className === undefined ? [] : [text])
  const lines = people.map(({ name, passcode }) => [written(name), ...ofClass(className ?? ''), passcode])
  return csvText([[`Institute : ${schoolName}`], ['Name', ...ofClass('Class'), 'Passcode'], ...lines], '\t')
}

/** Who was not imported, and why. With `classes` the people are learners. */
export function errorText(setAside: SetAside[], classes?: ClassLabel[]): string {
  const lines = setAside.map(({ person: { profile, username }, message }, place) => {
    const ofClass = classes ? [classes.find(({ value }) => value === profile.belongs_to)?.label] : []
    return [place + 1, written(profile.name), ...ofClass, username, message]
  })
  return csvText([['No', 'Name', ...(classes ? ['Class'] : []), 'Username', 'Error Message'], ...lines])
}
