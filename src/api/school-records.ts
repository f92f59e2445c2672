import { type ClassLabel, classLabels } from '@records/school/class-hierarchy'
import type { ClassNode, DefRecord, KeyId } from '@records/school/def-record'
import { fullName } from '@records/people/full-name'
import type { UserProfile } from '@records/people/user-profile'
import { useSession } from '@/store/session'
import type { RoleName } from '@/store/who'
import { app } from './server-client'
import type { Query } from './services'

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

/** The names of these people, with more fields of their profiles where they are asked for. */
export const findProfiles = <Field extends keyof UserProfile = 'name'>(uids: string[], ...fields: Field[]) =>
  findNamed({ user_uid: uids }, fields)

function findNamed<Field extends keyof UserProfile>(
  who: Query,
  fields: Field[],
): Promise<Pick<UserProfile, 'user_uid' | 'name' | Field>[]> {
  return app.service('user-profile').find({ query: { ...who, $select: ['user_uid', 'name', ...fields], $limit: -1 } })
}

/** Somebody to choose from a list: `value` is the account's uid. */
export const personOption = <Profile extends Pick<UserProfile, 'user_uid' | 'name'>>(profile: Profile) => ({
  ...profile,
  value: profile.user_uid,
  label: fullName(profile.name),
})

/** Everybody in a built-in role, to choose from. */
export async function findPeople<Field extends keyof UserProfile = 'name'>(role: RoleName, ...fields: Field[]) {
  const profiles = await findNamed({ role }, fields)
  return profiles.map(personOption)
}
