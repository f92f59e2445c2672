import { isDeepStrictEqual } from 'node:util'
import type { Store } from '../../server/access/site-server'
import { insertRecords } from '../../server/database/records'
import { column, join, sql } from '../../server/database/sql'
import { tables } from '../../server/database/tables'
import { greenValley } from '../../server/demo/green-valley'
import { roleUid } from '../../server/school/first-roles'

const green = greenValley.uuid
const neighbour = `0${green}`

const ofSchools = Object.values(tables)
  .filter(({ columns }) => 'site_uuid' in columns)
  .map((table) => ({
    table,
    name: column(table.name),
    columns: join(Object.keys({ ...table.columns, ...table.secret }).map(column), ', '),
  }))

/** Schools share the uids of some roles. Here staff, who may do little, have the same one too. */
const shared = (['learner', 'Trainer', 'staff'] as const).map((role) => roleUid(green, role)).join('|')

/**
 * Gives the demo school a neighbour in the same tables: its likeness, with the same classes, in the middle of its year's
 * end. The neighbour's records come first, so that whoever forgets to name the school finds them. Answers a check that
 * they are as they were.
 */
export async function addNeighbour({ database, settings }: Store) {
  const recordsOf = (school: string) =>
    Promise.all(
      ofSchools.map(({ name, columns }) =>
        database.rows(sql`SELECT ${columns} FROM ${name} WHERE site_uuid = ${school} ORDER BY id`),
      ),
    )

  const differences: [RegExp, string][] = [
    // Uids, and names of files.
    [new RegExp(`(?<=")(?!${shared})([0-9a-f]{8}-|[\\w-]{32}")`, 'g'), '0$&'],
    [/"id":(?=\d)/g, '"id":-'],
    [/@green"/g, '@next"'],
    [/"GREEN"/g, '"NEXT"'],
    [/(?<="value":")(?=[IVX]+")/g, 'Standard '],
    [/(?<="isSchoolReady":)true/g, 'false'],
    [/(?<="isWebLogin":)1/g, '0'],
    [/"schoolName":/g, '"partnerInfo":{"is_active":true},$&'],
  ]
  const own = await recordsOf(green)
  for (const [place, { table }] of ofSchools.entries()) {
    const alike = differences.reduce((text, [from, to]) => text.replace(from, to), JSON.stringify(own[place]))
    await insertRecords(database, table, JSON.parse(alike))
  }
  await database.rows(sql`
    UPDATE user_profile SET status = (ARRAY['pending', 'done', 'complete', 'commit', 'passout'])[1 - id % 5], roll_no = 0
    WHERE site_uuid = ${neighbour}`)
  // Its roles have other names, and may do everything.
  await database.rows(sql`
    UPDATE roles SET title = title || 's', permissions = jsonb_build_object('permissions', (
      SELECT jsonb_agg(uid) FROM permissions WHERE site_uuid = ${neighbour}))
    WHERE site_uuid = ${neighbour}`)
  // A school's own server takes the one that is there for its school's.
  if (!settings.hosted) {
    await database.rows(sql`DELETE FROM defs WHERE site_uuid = ${neighbour} AND keyid = 'site_config'`)
  }
  // Without a given order, the database reads records as they lie: now by their ids, and the neighbour's are below zero.
  for (const { table, name } of ofSchools) {
    await database.rows(sql`CLUSTER ${name} USING ${column(`${table.name}_pkey`)}`)
  }

  const before = await recordsOf(neighbour)
  return async () => {
    const after = await recordsOf(neighbour)
    const changed = ofSchools.filter((_, place) => !isDeepStrictEqual(after[place], before[place]))
    if (!changed.length) return
    throw new Error(`Something has changed another school's ${changed.map(({ table }) => table.name)}`)
  }
}
