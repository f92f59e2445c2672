import { classLabels } from '@records/school/class-hierarchy'
import type { ClassNode } from '@records/school/def-record'
import type { UserProfile } from '@records/people/user-profile'
import { withStatus } from '@/api/school-records'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'
import { useActivityLog } from '@/mixins/ActivityLogMixin'
import type { RoleTile } from '@/store/screen-parameters'
import { openScreen } from '@/store/screens'
import { isRole } from '@/store/who'
import { findStandards, getRoleName } from '../people'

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

async function findProfiles(roleId: string, status: boolean, query: Query): Promise<UserProfile[]> {
  const links = await app.service('user-roles').find({ query: { $select: ['user_id'], role_id: roleId, $limit: -1 } })
  const members = links.map(({ user_id }) => user_id)
  const user_uid = await withStatus(members, status)
  return app.service('user-profile').find({ query: { user_uid, ...query, $limit: -1 } })
}

/** The people of a role whose account is active: all of them, or those of a division by their roll numbers. */
export const findActive = (roleId: string, division?: string) =>
  findProfiles(roleId, true, division ? { belongs_to: division, $sort: { roll_no: 1 } } : {})

/** The others, by name, each with class or designation. */
export async function findDeactivated({ id, standards = [] }: ListedRole) {
  const classes = classLabels(standards)
  const profiles = await findProfiles(id, false, { $sort: { name: 1 } })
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
