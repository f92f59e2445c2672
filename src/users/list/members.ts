import { classLabels } from '@records/school/class-hierarchy'
import type { ClassNode } from '@records/school/def-record'
import type { UserProfile } from '@records/people/user-profile'
import { findStandards } from '@/api/school-records'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'
import { useActivityLog } from '@/mixins/ActivityLogMixin'
import type { RoleTile } from '@/store/screen-parameters'
import { openScreen } from '@/store/screens'
import { isRole } from '@/store/who'
import { getRoleName } from '../people'

export interface ListedRole extends RoleTile {
  /** As the server holds it. */
  title: string
  /** Only the learners have them. */
  standards?: ClassNode[]
}

export async function findRole(tile: RoleTile): Promise<ListedRole> {
  const title = await getRoleName(tile.id)
  return { ...tile, title, standards: isRole(title, 'learner') ? await findStandards() : undefined }
}

const findMembers = (role: string, active: boolean, query: Query): Promise<UserProfile[]> =>
  app.service('user-profile').find({ query: { role, active, ...query, $limit: -1 } })

/** The people of a role whose account is active: all of them, or those of a division by their roll numbers. */
export const findActive = ({ title }: ListedRole, division?: string) =>
  findMembers(title, true, division ? { belongs_to: division, $sort: { roll_no: 1 } } : {})

/** The others, by name, each with class or designation. */
export async function findDeactivated({ title, standards = [] }: ListedRole) {
  const classes = classLabels(standards)
  const profiles = await findMembers(title, false, { $sort: { name: 1 } })
  return profiles.map(({ user_uid, name, belongs_to, designation }) => ({
    user_uid,
    name,
    place: classes.find(({ value }) => value === belongs_to)?.label ?? designation,
  }))
}

export function viewuser(uid: string, { id, value, title }: ListedRole): Promise<void> {
  void useActivityLog().logChange('user', uid, 'view')
  return openScreen('viewUser', { with: { uid, role: title, from: { id, value } } })
}
