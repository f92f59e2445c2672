import type { RoleMember } from '@records/people/role-member'
import { findProfiles, findRoleUid } from '@/api/school-records'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'

export async function findMembers(role: 'learner' | 'parent', query: Query = {}): Promise<RoleMember[]> {
  return app.service('getRoleOfUsersData').find({ query: { roleId: await findRoleUid(role), ...query } })
}

/** As the server has the parent now: another class's children may have been linked meanwhile. */
const findParent = async (uid: string) => (await findProfiles([uid], 'id', 'care_of'))[0]

function saveLinks(
  { id, care_of }: Pick<RoleMember, 'id' | 'care_of'>,
  links: { parents: string[] } | { childs: string[] },
) {
  const kept = care_of ?? { contact: '', name: '', relation: '' }
  return app.service('user-profile').patch(id, { care_of: { ...kept, ...links }, before: { care_of } })
}

export async function link(learners: RoleMember[], parentUid: string): Promise<void> {
  const parent = await findParent(parentUid)
  if (!parent) throw new Error(`There is no parent ${parentUid}`)
  for (const learner of learners) await saveLinks(learner, { parents: [parentUid] })
  const childs = [...(parent.care_of?.childs ?? []), ...learners.map(({ user_uid }) => user_uid)]
  await saveLinks(parent, { childs: [...new Set(childs)] })
}

/** The learner's side goes last: as long as anything is left of a link, the screen shows it. */
export async function unlink(learner: RoleMember, parentUid: string): Promise<void> {
  const parent = await findParent(parentUid)
  const childs = parent?.care_of?.childs
  if (parent && childs?.includes(learner.user_uid)) {
    await saveLinks(parent, { childs: childs.filter((uid) => uid !== learner.user_uid) })
  }
  await saveLinks(learner, { parents: learner.care_of?.parents?.filter((uid) => uid !== parentUid) ?? [] })
}
