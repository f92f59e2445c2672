/*
 * Writes CSV files for the people of a role: an empty template, a list of users, and the passcodes
 * of accounts. Each download first asks the server and ends with a notice instead of a file when
 * nobody is found. The passcodes of a class take one step more: its learners are looked up, then
 * handed on to the function that serves any group of people.
 */
import { type ClassLabel, classLabels } from '@records/school/class-hierarchy'
import type { UserProfile } from '@records/people/user-profile'
import { findDefinition } from '@/api/school-records'
import { app } from '@/api/server-client'
import { saveFile } from '@/mixins/files'
import { notify } from '@/mixins/screen/notices'
import type { ListedRole } from '../list/members'
import { exportText, passcodeText } from './sheets'
import { templateText } from './template'

export function download_template({ title, standards = [] }: ListedRole): void {
  saveFile(`${title}.csv`, templateText(title, classLabels(standards, '->')))
}

export async function downloadUsers({ id, title, standards }: ListedRole, isActive: boolean): Promise<void> {
  // `status` separates active from deactivated people, and the file name below says which of them
  // it holds.
  const people = await app.service('getUserData').find({ query: { userType: title, roleId: id, status: isActive } })
  if (!people.length) return notify('Their are no users.', 'success')
  // A role without classes passes on undefined rather than an empty list.
  const text = exportText(people, standards && classLabels(standards, '->'))
  saveFile(`${isActive ? 'Active' : 'Deactive'}_${title}.csv`, text)
}

export async function getLearnerPasscode(role: ListedRole, division: ClassLabel | undefined): Promise<void> {
  if (!division) return notify('Please fill in all the details')
  const query = { $select: ['name', 'user_uid'], belongs_to: division.value, $limit: -1 as const }
  const learners = await app.service('user-profile').find({ query })
  if (!learners.length) return notify('No Users...')
  await downloadPasscodes(role, learners, division.label)
}

/** Of those among these people who have not yet chosen a name and a password. */
export async function downloadPasscodes({ value }: ListedRole, people: UserProfile[], className?: string) {
  // The accounts bring only a uid and a passcode, so the names are kept by uid to be joined to
  // them below.
  const names = new Map(people.map(({ user_uid, name }) => [user_uid, name]))
  const accounts = await app.service('users').find({
    query: { $select: ['passcode', 'uid'], uid: { $in: [...names.keys()] }, passcode: { $ne: '' }, $limit: -1 },
  })
  if (!accounts.length) return notify('All users added')

  const schoolName = (await findDefinition('site_config'))?.keydata.schoolName ?? ''
  const lines = accounts.map(({ uid, passcode }) => ({ name: names.get(uid), passcode }))
  // For the role 'learner' and the class '5-A' this gives "learnerpasscode_5-A.csv"; without a
  // class the part from the underscore on is left out.
  const file = `${value.trim()}passcode${className === undefined ? '' : `_${className}`}.csv`
  saveFile(file, passcodeText(schoolName, lines, className))
}
