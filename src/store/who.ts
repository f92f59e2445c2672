import { roleKey, roleTitles, type RoleTitles } from '@records/people/role-titles'
import { shallowRef, triggerRef } from 'vue'
import { storage } from './storage'

/** The built-in roles. Their titles are stored in any case of letters, and the in-charge's also as "hode". */
export type RoleName = 'admin' | 'incharge' | 'trainer' | 'learner' | 'staff' | 'parent'

/** Whether a role's stored title is that of one of these. */
export function isRole(title: string | null | undefined, ...roles: RoleName[]): boolean {
  return roles.some((role) => roleKey(role) === roleKey(title ?? ''))
}

/** Whether whoever is signed in has one of these roles. It decides what is shown; the server decides what is done. */
export const hasRole = (...roles: RoleName[]): boolean => isRole(storage.get('user_role'), ...roles)

/** The in-charge and the administrator run the school. */
export const isManager = (): boolean => hasRole('incharge', 'admin')

/** The titles may arrive when a screen that shows them is open already. */
const storedTitles = shallowRef(() => storage.get('user_alias'))

export function keepRoleTitles(titles: RoleTitles): void {
  storage.set('user_alias', JSON.stringify(titles))
  triggerRef(storedTitles)
}

/** What this school calls a role, by its stored title. */
export function displayTitle(title: RoleName | (string & {})): string {
  const titles = (JSON.parse(storedTitles.value() ?? 'null') as RoleTitles | null) ?? roleTitles()
  return titles[roleKey(title)] ?? title
}

/** The same with a capital first letter. */
export const roleName = (role: RoleName): string => displayTitle(role).replace(/^./, (first) => first.toUpperCase())

/** Reads an answer of `get-server-role`. */
export const isHostedRole = (answer: string | null): boolean => answer?.trim().toLowerCase() === 'web_host'

/** Whether the server is the hosted one, as it said at the sign-in. */
export const isHosted = (): boolean => isHostedRole(storage.get('server_role'))

/** The in-charge of a school with a server of its own keeps it up to date. */
export const keepsSchoolServer = (): boolean => hasRole('incharge') && !isHosted()
