import { type ClassLabel, classLabels } from '@records/school/class-hierarchy'
import type { ClassNode, DefRecord, KeyId } from '@records/school/def-record'
import { fullName } from '@records/people/full-name'
import type { UserProfile } from '@records/people/user-profile'
import { useSession } from '@/store/session'
import type { RoleName } from '@/store/who'
import { app } from './server-client'

/** The school's record of one kind; undefined when it has none. */
export async function findDefinition<Kind extends KeyId>(keyid: Kind): Promise<DefRecord<Kind> | undefined> {
  const { data } = await app.service('defs').find({ query: { keyid } })
  return data[0] as DefRecord<Kind> | undefined
}

/** The profile of whoever is signed in. */
export async function findOwnProfile(): Promise<UserProfile | undefined> {
  const { data } = await app.service('user-profile').find({ query: { user_uid: useSession().auth.user?.uid } })
  return data[0]
}

/** The top of the class tree: the school, as its one node. */
export async function findClassTree(): Promise<ClassNode[]> {
  return (await findDefinition('class_hierarchy'))?.keydata.children ?? []
}

/** The standards of the school, with their divisions. */
export async function findStandards(): Promise<ClassNode[]> {
  const [school] = await findClassTree()
  return school?.children ?? []
}

/** Every class of the school, as in "IV-B". */
export async function getAllStandards(): Promise<ClassLabel[]> {
  return classLabels(await findStandards())
}

/** The uid of a built-in role in this school. */
export async function findRoleUid(role: RoleName): Promise<string | null> {
  const { data } = await app.service('roles').find({ query: { $select: ['uid'], title: { $iLike: role } } })
  return data[0]?.uid ?? null
}

/** The accounts of everybody in a role, by its uid. */
export async function findAccountsWith(roleUid: string | null): Promise<string[]> {
  const links = await app.service('user-roles').find({ query: { $select: ['user_id'], role_id: roleUid, $limit: -1 } })
  return links.map(({ user_id }) => user_id)
}

/** The accounts of everybody in a built-in role. */
export async function findMemberUids(role: RoleName): Promise<string[]> {
  return findAccountsWith(await findRoleUid(role))
}

/** Those of these accounts that are active (true) or deactivated (false). */
export async function withStatus(uids: string[], status: boolean): Promise<string[]> {
  const accounts = await app.service('users').find({ query: { $select: ['uid'], uid: uids, status, $limit: -1 } })
  return accounts.map(({ uid }) => uid)
}

/** Those of these people who may sign in. */
export async function onlyActive<Person extends Pick<UserProfile, 'user_uid'>>(people: Person[]): Promise<Person[]> {
  const uids = people.map(({ user_uid }) => user_uid)
  const active = new Set(await withStatus(uids, true))
  return people.filter(({ user_uid }) => active.has(user_uid))
}

/** The names of these people, with more fields of their profiles where they are asked for. */
export function findProfiles<Field extends keyof UserProfile = 'name'>(
  uids: string[],
  ...fields: Field[]
): Promise<Pick<UserProfile, 'user_uid' | 'name' | Field>[]> {
  const $select = ['user_uid', 'name', ...fields]
  return app.service('user-profile').find({ query: { $select, user_uid: uids, $limit: -1 } })
}

/** Somebody to choose from a list: `value` is the account's uid. */
export const personOption = <Profile extends Pick<UserProfile, 'user_uid' | 'name'>>(profile: Profile) => ({
  ...profile,
  value: profile.user_uid,
  label: fullName(profile.name),
})

/** Everybody in a built-in role, to choose from. */
export async function findPeople<Field extends keyof UserProfile = 'name'>(role: RoleName, ...fields: Field[]) {
  const profiles = await findProfiles(await findMemberUids(role), ...fields)
  return profiles.map(personOption)
}
