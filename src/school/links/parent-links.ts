/*
 * Keeps the tie between learners and a parent on both profiles: the learner's `care_of.parents`
 * and the parent's `care_of.childs`. Both `link` and `unlink` fetch the parent first and write
 * through `saveLinks`, but in opposite order: linking writes the learners and then the parent,
 * unlinking the parent and then the learner.
 */
import { lastNameFirst } from '@records/people/full-name'
import type { RoleMember } from '@records/people/role-member'
import { findProfiles, findRoleUid } from '@/api/school-records'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'
import { demandAll, forEachOf } from '@/mixins/screen/for-each'

export async function findMembers(role: 'learner' | 'parent', query: Query = {}): Promise<RoleMember[]> {
  return app.service('getRoleOfUsersData').find({ query: { roleId: await findRoleUid(role), ...query } })
}

/** As the server has the parent now: another class's children may have been linked meanwhile. */
const findParent = async (uid: string) => (await findProfiles([uid], 'id', 'care_of'))[0]

/**
 * Replaces the named list whole and leaves the rest of `care_of` as it was, so callers must pass
 * the complete list.
 */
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
  const left = await forEachOf(learners, (learner) => saveLinks(learner, { parents: [parentUid] }))
  // Matched by reference: only learners that are not in `left` enter the parent's list.
  const linked = learners.filter((learner) => !left.some(({ one }) => one === learner))
  const childs = [...(parent.care_of?.childs ?? []), ...linked.map(({ user_uid }) => user_uid)]
  // The set drops a child that was there already: "a" stored, with "a" and "b" linked, gives "a",
  // "b".
  if (linked.length) await saveLinks(parent, { childs: [...new Set(childs)] })
  demandAll(left, ({ name }) => lastNameFirst(name))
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
