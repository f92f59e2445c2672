import { BadRequest } from '@feathersjs/errors'
import { type KeyId, keydataOf } from '@records/school/def-record'
import { BookOutcome, type UserLog } from '@records/work/user-log'
import { mayManage } from '../access/reach'
import type { Parts } from '../database/changes/merge-parts'
import type { Database } from '../database/connection'
import { checkValue } from '../database/records'
import { allOf, column, json, type Sql, sql } from '../database/sql'
import { type Table, tables } from '../database/tables'
import type { SchoolCall } from '../hosted/school-call'
import { takeTurn } from '../work/older-readings'
import type { Arrival } from './arrival'
import { followDefinitions } from './arrived-classes'
import {
  carryOutRemovals,
  followAccounts,
  followLogs,
  followPermission,
  followRole,
  followTasks,
  forgetRemovals,
  removeFilesOutOfUse,
} from './consequences'
import { placeFile } from './files'
import { type Meeting, mergeAccounts, mergeAssignments, mergeLogs, type Row, withOwnSiteConfig } from './merge'

/** A kind of record that travels between a school's own server and the hosted one. */
export interface Kind extends Parts {
  table: Table
  /** The column by which both servers know a record. */
  key: string
  /** Secret columns that travel too. */
  secrets?: string[]
  /** A column that no two rows share, and that two may have exchanged. */
  exchanged?: string
  /** The table whose removals take this record along, if not its own. Null: it may come back. */
  removedWith?: Table | null
  /** Travels also if it has changed during the run, since what comes after it cannot arrive without it. */
  isNeverHeldBack?: true
  /** Only these rows leave a server, and only these can be changed or made from outside. */
  travels?(site_uuid: string): Sql
  /** Holds for a row that stays here for now: the other server still lacks what it judges this one by. */
  waits?(site_uuid: string): Sql
  /** What must hold for a row from outside, beside that. */
  fits?(site_uuid: string): Sql
  /** Throws for a row that its schema alone would let pass. */
  check?(row: Row): unknown
  /** Whom these rows wait for, before any record is touched. */
  takeTurn?(database: Database, rows: Row[]): Promise<unknown>
  /** Finds the same thing where both servers have made it, each under a key of its own. */
  twin?(row: Row): Sql | undefined
  /** Their record with the parts that this server keeps for itself. */
  withOwnParts?(theirs: Row, ours: Row): Row
  /** Where the later change of a part is not all that counts. */
  merge?(meeting: Meeting, parts: Parts): Row
  /** What else has to happen when records have arrived. */
  follow?(call: SchoolCall, arrivals: Arrival[]): Promise<unknown>
}

/** An Admin sees every school of the hosted server: no school's key reads, changes or makes one. */
const isNoAdmin = (account: string) => (site_uuid: string) => mayManage({ role: '', site_uuid }, column(account))

const hasAccount = (account: string, site_uuid: string) =>
  sql`${column(account)} IN (SELECT uid FROM users WHERE site_uuid = ${site_uuid})`

/** What the other server lacks, whether it was refused, has changed during the run, or went in a call that was lost. */
const lacking = ({ name }: Table, site_uuid: string) =>
  sql`SELECT uid FROM ${column(name)} WHERE site_uuid = ${site_uuid} AND NOT is_synced`

/** By the names of their services, in the order of a run: what a record names has travelled before it. */
export const kinds = {
  removals: {
    table: tables.removals,
    key: 'uid',
    isNeverHeldBack: true,
    travels: () => sql`uid NOT LIKE 'uploads %'`,
    follow: (call, arrivals) => carryOutRemovals(call, arrivals, isNoAdmin('uid')(call.site_uuid)),
  },
  uploads: {
    table: tables.uploads,
    key: 'id',
    removedWith: null,
    async follow(call, arrivals) {
      for (const { row } of arrivals) await placeFile(call, String(row.id), Number(row.size))
      await forgetRemovals(
        call,
        arrivals.map(({ row }) => String(row.id)),
      )
    },
  },
  permissions: {
    table: tables.permissions,
    key: 'uid',
    twin: ({ title }) => sql`title = ${title}`,
    follow: followPermission,
  },
  roles: {
    table: tables.roles,
    key: 'uid',
    isNeverHeldBack: true,
    travels: () => sql`lower(title) <> 'admin'`,
    twin: ({ title }) => sql`lower(title) = lower(${title})`,
    follow: followRole,
  },
  // Accounts have no twins: two children may have chosen the same name, and neither gets the other's work.
  users: {
    table: tables.users,
    key: 'uid',
    secrets: ['password', 'recovery_answers'],
    exchanged: 'username',
    isNeverHeldBack: true,
    travels: isNoAdmin('uid'),
    fits: (site_uuid) => sql`username IS NULL OR substring(lower(username) FROM '@([^@]*)$') = (
      SELECT lower(keydata #>> '{customer,licenceAlias}') FROM defs
      WHERE site_uuid = ${site_uuid} AND keyid = 'site_config')`,
    // Every sign-in changes the account, and undoes nothing of the rest.
    together: [
      ['username', 'password', 'passcode'],
      ['loggedin', 'activity_status'],
    ],
    merge: mergeAccounts,
    follow: followAccounts,
  },
  'user-roles': {
    table: tables.user_roles,
    key: 'user_id',
    removedWith: tables.users,
    travels: isNoAdmin('user_id'),
    fits: (site_uuid) =>
      allOf([hasAccount('user_id', site_uuid), sql`role_id IN (SELECT uid FROM roles WHERE site_uuid = ${site_uuid})`]),
  },
  'user-profile': {
    table: tables.user_profile,
    key: 'user_uid',
    removedWith: tables.users,
    travels: isNoAdmin('user_uid'),
    fits: (site_uuid) => hasAccount('user_uid', site_uuid),
    together: [
      ['belongs_to', 'roll_no', 'status'],
      ['leaving_date', 'reason_of_leave'],
    ],
  },
  defs: {
    table: tables.defs,
    key: 'keyid',
    // Course trees come with the products.
    travels: () => sql`keyid <> 'product'`,
    check: ({ keyid, keydata }) => checkValue(keydataOf[keyid as KeyId], keydata, String(keyid)),
    withOwnParts: withOwnSiteConfig,
    follow: followDefinitions,
  },
  tasks: {
    table: tables.tasks,
    key: 'uid',
    lasting: ['isDeleted'],
    follow: followTasks,
  },
  assignment: {
    table: tables.assignment,
    key: 'uid',
    // Where both servers have it as an exam. For all others `mergeAssignments` has groups of its own.
    together: [['commences', 'expiries', 'estimated_time', 'isexam'], ['defaults']],
    lasting: ['isDeleted', 'learners/learners'],
    merge: mergeAssignments,
    waits: (site_uuid) => sql`tasks -> 'tasks' ?| ARRAY(${lacking(tables.tasks, site_uuid)})`,
  },
  'user-logs': {
    table: tables.user_logs,
    key: 'uid',
    // The hosted server shows a notification to all its schools.
    travels: () => sql`verb <> 'notification'`,
    fits: (site_uuid) => sql`coalesce((SELECT site_uuid = ${site_uuid} FROM users WHERE uid = actor), true)`,
    check: ({ verb, outcome }) => verb === 'readBook' && checkValue(BookOutcome, outcome, 'outcome'),
    twin: ({ verb, actor, target, context }) =>
      verb === 'readBook'
        ? sql`verb = 'readBook' AND actor = ${actor} AND target = ${target}
            AND context ->> 'assetId' = ${json(context)} ->> 'assetId'`
        : undefined,
    takeTurn: (database, rows) => takeTurn(database, rows as Partial<UserLog>[]),
    merge: mergeLogs,
    // Of an exam only the first sitting stays, unless it has been opened for free work or shows media.
    waits: (site_uuid) => sql`target IN (${lacking(tables.assignment, site_uuid)})`,
    follow: followLogs,
  },
  // Last, since the other server may have sent work that names the file.
  'removed-files': {
    table: tables.removals,
    key: 'uid',
    travels: () => sql`uid LIKE 'uploads %'`,
    follow: removeFilesOutOfUse,
  },
} satisfies Record<string, Kind>
export type ServiceName = keyof typeof kinds

export function kindOf(serviceName: string): Kind {
  if (!Object.hasOwn(kinds, serviceName)) throw new BadRequest(`The other server does not synchronise ${serviceName}.`)
  return kinds[serviceName as ServiceName]
}

/** The rows of a kind that are this school's and travel. */
export const inReach = ({ travels }: Kind, site_uuid: string) =>
  allOf([sql`site_uuid = ${site_uuid}`, ...(travels ? [travels(site_uuid)] : [])])

export function travellingColumns({ table, key, secrets = [] }: Kind): string[] {
  const isLocal = (name: string) => name !== key && ['id', 'site_uuid', 'is_synced'].includes(name)
  const times = Object.keys(table.secret).filter((name) => name === 'changed_at')
  return [...Object.keys(table.columns).filter((name) => !isLocal(name)), ...secrets, ...times]
}
