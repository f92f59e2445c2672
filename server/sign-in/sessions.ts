import type { KeyObject } from 'node:crypto'
import { abilityPermissions, menuPermissions } from '@records/people/built-in-roles'
import type { LoginResult } from '@records/people/login-result'
import type { Role } from '@records/people/role'
import { SESSION_ENDED } from '@records/people/shut-out'
import type { User } from '@records/people/user'
import jwt from 'jsonwebtoken'
import { type Connection, goesOn, type Session } from '../access/caller'
import { membersOf } from '../access/reach'
import { isPartnerOf } from '../access/secrets/keys'
import { isPassword } from '../access/secrets/passwords'
import type { SiteServer } from '../access/site-server'
import type { Database } from '../database/connection'
import { visibleColumns } from '../database/records'
import { allOf, json, type Sql, sql } from '../database/sql'
import { tables } from '../database/tables'

const TOKEN_DAYS = 7

type Account = User & {
  password: string | null
  session_round: number
  /** The sign-in that a token renews. */
  signIn?: string
}
/** What a client sends to sign in; which entries there are depends on the way. */
export type Credentials = Record<string, unknown>

/** An account that may sign in. After a synchronisation that was cut off, its role may not have arrived yet. */
async function findAccount(database: Database, where: Sql): Promise<Account | undefined> {
  const [account] = await database.rows<Account>(sql`
    SELECT ${visibleColumns(tables.users)}, password, session_round FROM users
    WHERE status AND ${where} AND EXISTS (SELECT FROM user_roles WHERE user_id = users.uid)`)
  return account
}

export const isNamed = (username: unknown) => sql`lower(username) = ${String(username).toLowerCase()}`

export async function findByPassword(database: Database, { username, password }: Credentials) {
  const account = await findAccount(database, isNamed(username))
  // A first password and an imported one are stored without the blanks that were typed around them.
  for (const form of new Set([String(password), String(password).trim()])) {
    if (await isPassword(form, account?.password)) return account
  }
  return undefined
}

export function sessionOf(secret: KeyObject, token: unknown): Session | undefined {
  try {
    const { sub: uid, jti: id, round } = jwt.verify(String(token), secret, { algorithms: ['HS256'] }) as jwt.JwtPayload
    return uid && id ? { uid, id, round } : undefined
  } catch (error) {
    if (error instanceof jwt.JsonWebTokenError || error instanceof SyntaxError) return undefined
    throw error
  }
}

/** The person whom a token was given to, unless that sign-in has ended. */
export async function findByToken(database: Database, secret: KeyObject, token: unknown): Promise<Account | undefined> {
  const session = sessionOf(secret, token)
  const account = session && (await findAccount(database, goesOn(session)))
  return account && { ...account, signIn: session.id }
}

/** What the login screen tells somebody whose token is refused. */
export async function whyRefused(database: Database, secret: KeyObject, token: unknown): Promise<string> {
  const uid = sessionOf(secret, token)?.uid
  const [inactive] = await database.rows(sql`SELECT FROM users WHERE uid = ${uid} AND NOT status`)
  return inactive ? 'User is inactive!' : SESSION_ENDED
}

/** The account that a school's partner vouches for. An Admin may replace the lessons of all schools: no partner opens his. */
export async function findByPartner(database: Database, { username, schoolId, app_key, app_token }: Credentials) {
  if (!(await isPartnerOf(database, schoolId, { app_key, app_token }))) return undefined
  const [school] = await database.rows(sql`
    SELECT FROM defs WHERE site_uuid = ${schoolId} AND keyid = 'site_config'
      AND keydata @> ${json({ partnerInfo: { is_active: true } })}`)
  const isOpen = sql`uid NOT IN (${membersOf({ site_uuid: String(schoolId) }, 'Admin')})`
  const account = school && (await findAccount(database, allOf([isNamed(username), isOpen])))
  return account?.site_uuid === schoolId ? account : undefined
}

type RoleOfAccount = Pick<Role, 'id' | 'title'> & { permissions: string[]; isSchoolReady: boolean | null }

/** Puts the person on the connection and answers what the client has to know. */
export async function beginSession(
  { database, tokenSecret, presence }: SiteServer,
  connection: Connection,
  account: Account,
): Promise<LoginResult> {
  const { uid, site_uuid, session_round: round, signIn = crypto.randomUUID() } = account
  const session = { uid, site_uuid, round, id: signIn }
  const [role] = await database.rows<RoleOfAccount>(sql`
    SELECT id, title, ARRAY(
      SELECT title FROM permissions WHERE site_uuid = roles.site_uuid AND roles.permissions -> 'permissions' ? uid
    ) AS permissions, (
      SELECT keydata -> 'isSchoolReady' FROM defs WHERE site_uuid = roles.site_uuid AND keyid = 'status'
    ) AS "isSchoolReady"
    FROM roles WHERE site_uuid = ${account.site_uuid}
      AND uid = (SELECT role_id FROM user_roles WHERE user_id = ${account.uid})`)
  const { id = 0, title = '', permissions = [], isSchoolReady = null } = role ?? {}
  presence.signIn(connection, session)
  return {
    accessToken: jwt.sign({ round: session.round }, tokenSecret, {
      subject: session.uid,
      jwtid: session.id,
      expiresIn: `${TOKEN_DAYS}d`,
    }),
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
    isSchoolReady,
  }
}

/** Ends the sign-in of this connection, on all its connections and for as long as one of its tokens lasts. */
export async function endSession({ database, presence }: SiteServer, connection: Connection): Promise<void> {
  const { session } = connection
  presence.signOut(connection)
  if (!session) return
  await database.rows(sql`
    WITH forgotten AS (DELETE FROM ended_sign_ins WHERE until < now())
    INSERT INTO ended_sign_ins VALUES (${session.id}, now() + make_interval(days => ${TOKEN_DAYS + 1}))
    ON CONFLICT DO NOTHING`)
}

/** Ends all sessions of an account, on every device. */
export const endSessions = (database: Database, uid: string) =>
  database.rows(sql`UPDATE users SET session_round = session_round + 1 WHERE uid = ${uid}`)
