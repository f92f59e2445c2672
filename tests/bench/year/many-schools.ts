import type { Database } from '../../../server/database/connection'
import { column, join, raw, type Sql, sql } from '../../../server/database/sql'
import { type Table, tables } from '../../../server/database/tables'
import { greenValley } from '../../../server/demo/green-valley'
import { withoutUpkeep } from './fill-year'

const { assignment, defs, permissions, roles, tasks, user_profile, user_roles, users } = tables

/** What names the school, its classes, people, tasks or assignments. The uids of roles are the same in all schools. */
const ownNames = new Map<Table, string[]>([
  [defs, ['site_uuid', 'keydata']],
  [permissions, ['site_uuid']],
  [roles, ['site_uuid']],
  [users, ['site_uuid', 'uid', 'username']],
  [user_roles, ['site_uuid', 'user_id']],
  [user_profile, ['site_uuid', 'user_uid', 'care_of', 'belongs_to', 'class_assigned']],
  [tasks, ['site_uuid', 'uid', 'created_by']],
  [assignment, ['site_uuid', 'uid', 'created_by', 'tasks', 'learners']],
])

/**
 * Copies the demo school without its logs and files. "pupil1@green" is "pupil1@school7" in the seventh copy, with the
 * same password.
 */
export async function addCopies(database: Database, copies: number): Promise<void> {
  await withoutUpkeep(database, [...ownNames.keys()], async () => {
    for (const [table, own] of ownNames) await copyRows(database, table, own, copies)
  })
  await database.rows(raw('VACUUM ANALYZE'))
}

function copyRows(database: Database, { name, columns, secret }: Table, own: string[], copies: number) {
  const { id: _id, ...copied } = { ...columns, ...secret }
  const values = Object.entries(copied).map(([key, type]) => (own.includes(key) ? ofCopy(key, type) : column(key)))
  return database.rows(sql`
    INSERT INTO ${column(name)} (${join(Object.keys(copied).map(column), ', ')})
    SELECT ${join(values, ', ')} FROM ${column(name)}, generate_series(1, ${copies}::integer) AS copy
    WHERE site_uuid = ${greenValley.uuid}`)
}

/** The first eight digits of a uid become the number of the copy. */
function ofCopy(key: string, type: string): Sql {
  const uids = sql`regexp_replace(${column(key)}::text, '(^|")[0-9a-f]{8}', '\\1' || lpad(copy::text, 8, '0'), 'g')`
  const classes = sql`replace(${uids}, 'school_0_', 'school_0_' || copy)`
  return sql`replace(replace(${classes}, '@green', '@school' || copy), 'GREEN', 'SCHOOL' || copy)::${raw(type)}`
}
