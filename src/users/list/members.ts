import type { ClassNode } from '@records/def-record'
import type { UserProfile } from '@records/user-profile'
import { app } from '@/api/server-client'
import type { RoleTile } from '@/store/screen-parameters'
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

/** The people of a role whose account is active: all of them, or those of a division by their roll numbers. */
export async function findMembers(roleId: string, division?: string): Promise<UserProfile[]> {
  const links = await app.service('user-roles').find({ query: { $select: ['user_id'], role_id: roleId, $limit: -1 } })
  const active = await app.service('users').find({
    query: { $select: ['uid'], uid: { $in: links.map(({ user_id }) => user_id) }, status: true, $limit: -1 },
  })
  const ofDivision = division ? { belongs_to: division, $sort: { roll_no: 1 } } : {}
  return app
    .service('user-profile')
    .find({ query: { user_uid: { $in: active.map(({ uid }) => uid) }, ...ofDivision, $limit: -1 } })
}
