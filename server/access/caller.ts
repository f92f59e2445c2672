import type { Params } from '@feathersjs/feathers'
import { shutOut, type ShutOut } from '@records/people/shut-out'
import type { Customer } from '@records/school/site-config'
import type { ClientQuery } from '../database/client-queries'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'

/** Roles as far as rights go: in-charge and admin manage the school, and a role that a school has made is staff. */
export type Kind = 'learner' | 'parent' | 'trainer' | 'staff' | 'manager'

/** Who sees to the whole school, and who works there at all. */
export const office: Kind[] = ['staff', 'manager']
export const employees: Kind[] = ['trainer', ...office]

export const isFamily = ({ kind }: Caller): boolean => kind === 'learner' || kind === 'parent'

/** Whoever is signed in on the connection that a call comes from. */
export interface Caller {
  uid: string
  site_uuid: string
  kind: Kind
  /** Title of the role. */
  role: string
  roleUid: string
  /** Classes that a trainer teaches. */
  divisions: string[]
  /** Accounts of a parent's children. */
  children: string[]
  /** Why this person may not come in, and may do nothing but read that. */
  shutOut?: ShutOut
}

/** A sign-in, as the connection and the token remember it. */
export interface Session {
  uid: string
  /** Of the account at that time: a new one ends the sessions before. */
  round: number
  /** Of this sign-in; its renewed tokens keep it. */
  id: string
}

/** A session on a connection: of somebody at this school. */
export interface SignIn extends Session {
  site_uuid: string
}

/** One socket of a client. */
export interface Connection {
  address: string
  /** Milliseconds since 1970: when the client last did something by itself. */
  activeAt: number
  /** Large answers may come compressed. */
  readsPacked: boolean
  /** Of whoever sends what begins now: requests/turns.ts sees to that. Only sessions/presence.ts changes it. */
  session?: SignIn
  /** The school whose user names this connection may see, after it has shown a pass code of that school. */
  choosingName?: { site_uuid: string; until: number }
}

/** A call that may come before anybody has signed in. */
export interface OpenCall extends Params {
  query: ClientQuery
  connection: Connection
  caller?: Caller
  /** The school that the call is about, where one is known. */
  site_uuid?: string
}

export interface Call extends OpenCall {
  caller: Caller
  site_uuid: string
}

interface Account {
  uid: string
  site_uuid: string
  title: string | null
  role_uid: string
  class_assigned: string[] | null
  children: string[] | null
  isSchoolReady: boolean | null
  syncData: Customer['syncData'] | null
}

/** Holds for the account of a session that neither a new round nor a sign-out has ended. */
export const goesOn = ({ uid, round, id }: Session) => sql`
  users.uid = ${uid} AND session_round = ${round} AND NOT EXISTS (SELECT FROM ended_sign_ins WHERE id = ${id})`

/** Looked up at each call, so that a stopped term, another role or a password reset holds at once in every process. */
export async function findCaller(database: Database, session: Session, hosted: boolean): Promise<Caller | undefined> {
  const [account] = await database.rows<Account>(sql`
    SELECT users.uid, users.site_uuid, roles.title, roles.uid AS role_uid,
      class_assigned, care_of -> 'childs' AS children,
      term.keydata -> 'isSchoolReady' AS "isSchoolReady", school.keydata #> '{customer,syncData}' AS "syncData"
    FROM users
    LEFT JOIN defs AS term ON term.site_uuid = users.site_uuid AND term.keyid = 'status'
    LEFT JOIN defs AS school ON school.site_uuid = users.site_uuid AND school.keyid = 'site_config'
    LEFT JOIN user_profile ON user_uid = users.uid
    LEFT JOIN user_roles ON user_id = users.uid
    LEFT JOIN roles ON roles.uid = role_id AND roles.site_uuid = users.site_uuid
    WHERE ${goesOn(session)} AND users.status`)
  if (!account) return undefined
  const role = account.title ?? ''
  return {
    uid: account.uid,
    site_uuid: account.site_uuid,
    kind: kinds.get(role) ?? 'staff',
    role,
    roleUid: account.role_uid,
    divisions: account.class_assigned ?? [],
    children: account.children ?? [],
    shutOut: shutOut({
      role,
      hosted,
      isSchoolReady: account.isSchoolReady,
      syncData: account.syncData ?? undefined,
    }),
  }
}

const kinds = new Map<string, Kind>([
  ['learner', 'learner'],
  ['parent', 'parent'],
  ['Trainer', 'trainer'],
  ['Incharge', 'manager'],
  ['Admin', 'manager'],
])

/** Whether the caller's role has the permission with this title. */
export async function isPermitted(database: Database, { roleUid, site_uuid }: Caller, title: string): Promise<boolean> {
  const found = await database.rows(sql`
    SELECT FROM permissions JOIN roles ON roles.site_uuid = permissions.site_uuid
      AND roles.permissions -> 'permissions' ? permissions.uid
    WHERE permissions.site_uuid = ${site_uuid} AND permissions.title = ${title} AND roles.uid = ${roleUid}`)
  return found.length > 0
}
