import { BadRequest } from '@feathersjs/errors'
import { columnValue } from './client-queries'
import type { Database } from './connection'
import { column, join, type Sql, sql } from './sql'
import type { Table } from './tables'

type Values = Record<string, unknown>

/** Stores a new record, with an id of its own where it has a `uid` and none is given. */
export async function insertRecord<Row>(database: Database, table: Table, record: Values): Promise<Row> {
  const values = assignments(table, 'uid' in table.columns ? { uid: crypto.randomUUID(), ...record } : record)
  const [row] = await database.rows<Row>(sql`
    INSERT INTO ${column(table.name)} (${join(values.map(({ name }) => name), ', ')})
    VALUES (${join(values.map(({ value }) => value), ', ')})
    RETURNING ${visibleColumns(table)}`)
  if (!row) throw new Error(`${table.name} kept no record`)
  return row
}

/** Changes every record that the condition names, and answers them. */
export async function updateRecords<Row>(database: Database, table: Table, changes: Values, where: Sql) {
  const values = assignments(table, { ...changes, updatedAt: new Date().toISOString() })
  return database.rows<Row>(sql`
    UPDATE ${column(table.name)} SET ${join(values.map(({ name, value }) => sql`${name} = ${value}`), ', ')}
    WHERE ${where}
    RETURNING ${visibleColumns(table)}`)
}

export const visibleColumns = (table: Table) => join(Object.keys(table.columns).map(column), ', ')

function assignments({ name: tableName, columns, secret }: Table, record: Values) {
  return Object.entries(record)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => {
      const type = columns[name] ?? secret[name]
      if (!type) throw new BadRequest(`${tableName} has no ${name}`)
      return { name: column(name), value: sql`${columnValue(type, value)}` }
    })
}
