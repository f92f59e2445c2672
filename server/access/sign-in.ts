import type { LoginResult } from '@records/login-result'
import type { Role } from '@records/role'
import type { User } from '@records/user'
import jwt from 'jsonwebtoken'
import type { Database } from '../database/connection'
import { visibleColumns } from '../database/records'
import { json, type Sql, sql } from '../database/sql'
import { tables } from '../database/tables'
import { abilityPermissions, menuPermissions } from './built-in-roles'
import type { Connection, Session } from './caller'
import { isPassword } from './passwords'

type Account = User & { password: string | null; session_round: number }
/** What a client sends to sign in; which entries there are depends on the way. */
export type Credentials = Record<string, unknown>

/** An account that may sign in. */
async function findAccount(database: Database, where: Sql): Promise<Account | undefined> {
  const [account] = await database.rows<Account>(sql`
    SELECT ${visibleColumns(tables.users)}, password, session_round FROM users WHERE status AND ${where}`)
  return account
}

const isNamed = (username: unknown) => sql`lower(username) = ${String(username).toLowerCase()}`

export async function findByPassword(database: Database, { username, password }: Credentials) {
  const account = await findAccount(database, isNamed(username))
  // A first password and an imported one are stored without the blanks that were typed around them.
  for (const form of new Set([String(password), String(password).trim()])) {
    if (await isPassword(form, account?.password)) return account
  }
  return undefined
}

/** The person whom a token was given to, unless the sessions of that time have ended. */
export async function findByToken(database: Database, secret: string, token: unknown) {
  try {
    const { sub, round } = jwt.verify(String(token), secret, { algorithms: ['HS256'] }) as jwt.JwtPayload
    return await findAccount(database, sql`uid = ${sub} AND session_round = ${round}`)
  } catch (error) {
    if (error instanceof jwt.JsonWebTokenError) return undefined
    throw error
  }
}

/** The account that a school's partner vouches for. */
export async function findByPartner(database: Database, { username, schoolId, app_key, app_token }: Credentials) {
  if (!app_key || !app_token) return undefined
  const [school] = await database.rows(sql`
    SELECT FROM defs WHERE site_uuid = ${schoolId} AND keyid = 'site_config'
      AND keydata @> ${json({ partnerInfo: { is_active: true } })} AND partner_keys = ${json({ app_key, app_token })}`)
  const account = school && (await findAccount(database, isNamed(username)))
  return account?.site_uuid === schoolId ? account : undefined
}

/** Puts the person on the connection and answers what the client has to know. */
export async function beginSession(
  database: Database,
  secret: string,
  connection: Connection,
  account: Account,
): Promise<LoginResult> {
  const session: Session = { uid: account.uid, round: account.session_round }
  const [role] = await database.rows<Pick<Role, 'id' | 'title'> & { permissions: string[] }>(sql`
    SELECT id, title, ARRAY(
      SELECT title FROM permissions WHERE site_uuid = roles.site_uuid AND roles.permissions -> 'permissions' ? uid
    ) AS permissions
    FROM roles WHERE site_uuid = ${account.site_uuid}
      AND uid = (SELECT role_id FROM user_roles WHERE user_id = ${account.uid})`)
  const { id = 0, title = '', permissions = [] } = role ?? {}
  connection.session = session
  return {
    accessToken: jwt.sign({ round: session.round }, secret, { subject: session.uid, expiresIn: '7d' }),
    user: {
      id: account.id,
      uid: account.uid,
      username: account.username,
      status: account.status,
      loggedin: account.loggedin,
      activity_status: account.activity_status,
      password_recovery: account.password_recovery,
      site_uuid: account.site_uuid,
    },
    role: { id, title },
    abilities: [
      { action: 'read', subject: 'all' },
      ...permissions.filter((name) => name in abilityPermissions).map((subject) => ({ action: 'yes', subject })),
    ],
    userPermission: permissions.filter((name) => name in menuPermissions),
  }
}
