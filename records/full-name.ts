/*
 * Joins the parts of a name with single spaces, leaving out those that are null, absent or empty.
 */
import type { PersonName } from './user-profile'

export function fullName(name: PersonName | null | undefined): string {
  return [name?.firstname, name?.middlename, name?.lastname].filter(Boolean).join(' ')
}
