import { BadRequest } from '@feathersjs/errors'
import type { SecurityQuestion } from '@records/people/user'
import type { UserProfile } from '@records/people/user-profile'
import { newPasscode } from '../access/secrets/pass-codes'
import { hashPassword } from '../access/secrets/passwords'
import { answerColumns } from '../access/secrets/security-answers'
import type { Database } from '../database/connection'
import { insertRecord } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'

export interface NewPerson extends Partial<Omit<UserProfile, 'user_uid'>> {
  site_uuid: string
  /** Of the account, where it is not left to chance. */
  uid?: string
  /** The uid of the person's role. */
  role: string
  /** "name@alias"; whoever has no name and password yet gets a pass code for choosing them. */
  username?: string
  password?: string
  password_recovery?: SecurityQuestion[]
}

/** Account, role and profile of a new person, all or none of them. Answers the profile. */
export async function createPerson(database: Database, person: NewPerson): Promise<UserProfile> {
  const { uid = crypto.randomUUID(), role, username, password, password_recovery = [], ...profile } = person
  const { site_uuid } = profile
  const credentials =
    username && password
      ? { username: username.toLowerCase(), password: await hashPassword(password), passcode: '' }
      : { passcode: newPasscode() }
  const answers = await answerColumns(password_recovery)

  return database.transaction(async () => {
    const [known] = await database.rows(sql`SELECT FROM roles WHERE uid = ${role} AND site_uuid = ${site_uuid}`)
    if (!known) throw new BadRequest('There is no such role')
    await insertRecord(database, tables.users, { ...newAccount, uid, site_uuid, ...credentials, ...answers })
    await insertRecord(database, tables.user_roles, { site_uuid, user_id: uid, role_id: role })
    return insertRecord<UserProfile>(database, tables.user_profile, { ...newProfile, ...profile, user_uid: uid })
  })
}

/** How an account begins, whoever makes it. */
export const newAccount = { status: true, loggedin: false, activity_status: '', session_round: 0 }
export const newProfile = { roll_no: 0, belongs_to: '' }
