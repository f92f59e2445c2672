import { createHmac, type KeyObject, randomBytes } from 'node:crypto'
import type { BuiltInRole } from '@records/people/built-in-roles'
import type { User } from '@records/people/user'
import { PASSCODE_SIGNS } from '../access/secrets/pass-codes'
import { hashPassword } from '../access/secrets/passwords'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'
import { createPerson } from '../people/create-person'
import { roleUid } from '../school/first-roles'
import type { SchoolFile } from '../school/school-file'
import { seedUid } from '../school/seeds'
import { isNamed } from '../sign-in/sessions'

/** The accounts that nobody at the school makes, by what stands before the "@". */
const roles = { hode: 'Incharge', admin: 'Admin' } satisfies Record<string, BuiltInRole>
export type FirstAccount = keyof typeof roles

export const userNameOf = (account: FirstAccount, { customerInfo }: SchoolFile) =>
  `${account}@${customerInfo.licenceAlias.toLowerCase()}`

/** Makes the account, or gives it this name and password if it is there. */
export async function provideAccount(database: Database, school: SchoolFile, account: FirstAccount, password: string) {
  const site_uuid = school.customerInfo.customer_uuid
  const username = userNameOf(account, school)
  const uid = seedUid(site_uuid, `account ${account}`)
  await database.rows(sql`UPDATE users SET username = ${username} WHERE uid = ${uid}`)
  if (await replacePassword(database, username, password)) return
  await createPerson(database, {
    site_uuid,
    uid,
    role: roleUid(site_uuid, roles[account]),
    name: { firstname: 'School', middlename: '', lastname: roles[account] },
    username,
    password,
  })
}

/** Ends the account's sessions as well. Answers whether there is such an account. */
export async function replacePassword(database: Database, username: string, password: string): Promise<boolean> {
  const changed = await database.rows<User>(sql`
    UPDATE users SET password = ${await hashPassword(password)}, passcode = '', session_round = session_round + 1,
      is_synced = false, "updatedAt" = now()
    WHERE ${isNamed(username)} RETURNING id`)
  return changed.length > 0
}

const passwordOf = (bytes: Buffer) =>
  [...bytes.subarray(0, 12)]
    .map((byte, place) => (place && place % 4 === 0 ? '-' : '') + PASSCODE_SIGNS[byte % PASSCODE_SIGNS.length])
    .join('')

export const drawPassword = () => passwordOf(randomBytes(12))

/** Follows from the ticket of one browser, so that it can be shown there again without being kept anywhere. */
export const passwordOfTicket = (secret: KeyObject, ticket: string) =>
  passwordOf(createHmac('sha256', secret).update(`first password ${ticket}`).digest())
