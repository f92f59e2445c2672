/*
 * Writes a person's name in three orders, all through one joining helper.
 */
import type { PersonName } from './user-profile'

type Name = PersonName | null | undefined

/**
 * Empty parts go before the joining, so a missing middle name leaves no double space and a null
 * name gives "".
 */
const joined = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' ')

export const fullName = (name: Name): string => joined(name?.firstname, name?.middlename, name?.lastname)

/** As in a class register. */
export const lastNameFirst = (name: Name): string => joined(name?.lastname, name?.firstname, name?.middlename)

export const firstAndLastName = (name: Name): string => joined(name?.firstname, name?.lastname)
