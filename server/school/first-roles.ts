/*
 * Writes the permissions and roles with which a school starts. Uids are not drawn at random but
 * follow from the school and the title, so a second run finds the rows of the first and updates
 * them. Permissions are stored before the roles that list their uids.
 */
import { builtInPermissions, type BuiltInRole, builtInRoles, fixedRoleUids } from '@records/people/built-in-roles'
import type { SetUpInput } from '@records/school/fresh-school'
import type { Database } from '../database/connection'
import { insertRecord, updateRecords } from '../database/records'
import { sql } from '../database/sql'
import { type Table, tables } from '../database/tables'
import { seedUid } from './seeds'

/**
 * Some roles have one uid for all schools; the others get theirs from the school's uuid and the
 * title.
 */
export const roleUid = (site_uuid: string, title: BuiltInRole) =>
  fixedRoleUids[title] ?? seedUid(site_uuid, `role ${title}`)

/** Gives a new school its roles and permissions, and answers the uid of each role. A repeat doubles nothing. */
export async function createRoles(database: Database, site_uuid: string, chosen: SetUpInput['userPermissions'] = {}) {
  const usual = Object.entries(builtInPermissions)
  const permissionUid = (title: string) => seedUid(site_uuid, `permission ${title}`)
  // The set joins the usual titles with those named only in the chosen lists, and stores a title
  // held by several roles once.
  for (const title of new Set([...usual.map(([name]) => name), ...Object.values(chosen).flat()])) {
    await store(database, tables.permissions, { site_uuid, uid: permissionUid(title), title })
  }
  for (const title of builtInRoles) {
    // Only a role missing from the choice falls back to the usual permissions; one chosen with an
    // empty list gets none.
    const held = chosen[title] ?? usual.filter(([, holders]) => holders.includes(title)).map(([name]) => name)
    const permissions = { permissions: held.map(permissionUid) }
    await store(database, tables.roles, { site_uuid, uid: roleUid(site_uuid, title), title, permissions })
  }
  const uids = builtInRoles.map((title) => [title, roleUid(site_uuid, title)])
  return Object.fromEntries(uids) as Record<BuiltInRole, string>
}

async function store(
  database: Database,
  table: Table,
  record: { site_uuid: string; uid: string; [column: string]: unknown },
) {
  // The condition names the school as well as the uid, because a fixed role uid occurs in more
  // than one school.
  const [known] = await updateRecords(
    database,
    table,
    record,
    sql`site_uuid = ${record.site_uuid} AND uid = ${record.uid}`,
  )
  if (!known) await insertRecord(database, table, record)
}
