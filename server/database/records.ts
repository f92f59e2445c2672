import { BadRequest } from '@feathersjs/errors'
import { Ajv } from '@feathersjs/schema'
import type { TSchema } from '@feathersjs/typebox'
import { checkRecordSize } from './bounds'
import { columnValue } from './column-values'
import type { Database } from './connection'
import { column, join, json, type Sql, sql } from './sql'
import type { Table } from './tables'

type Values = Record<string, unknown>

/** Stores a new record; what it leaves out is null, but for the columns that the server fills. */
export async function insertRecord<Row>(database: Database, table: Table, record: Values): Promise<Row> {
  const { id: _id, createdAt: _createdAt, updatedAt: _updatedAt, ...columns } = table.columns
  const complete = Object.fromEntries(Object.keys(columns).map((name) => [name, record[name] ?? null]))
  if ('uid' in columns) complete.uid ??= crypto.randomUUID()
  if ('is_synced' in columns) complete.is_synced ??= false
  const values = assignments(table, { ...record, ...complete })
  const [row] = await database.rows<Row>(sql`
    INSERT INTO ${column(table.name)} (${join(
      values.map(({ name }) => name),
      ', ',
    )})
    VALUES (${join(
      values.map(({ value }) => value),
      ', ',
    )})
    RETURNING ${visibleColumns(table)}`)
  if (!row) throw new Error(`${table.name} kept no record`)
  return row
}

/** Stores thousands at once. All of them name the same columns, each with a value as the column has it. */
export async function insertRecords(database: Database, { name }: Table, records: Values[]): Promise<void> {
  const [first] = records
  if (!first) return
  const columns = join(Object.keys(first).map(column), ', ')
  await database.rows(sql`
    INSERT INTO ${column(name)} (${columns})
    SELECT ${columns} FROM jsonb_populate_recordset(NULL::${column(name)}, ${json(records)})`)
}

/** Changes every record that the condition names, and answers them. They travel, unless the changes say otherwise. */
export async function updateRecords<Row>(database: Database, table: Table, changes: Values, where: Sql) {
  const travelling = 'is_synced' in table.columns && { is_synced: false }
  const values = assignments(table, { ...travelling, ...changes, updatedAt: new Date().toISOString() })
  return database.rows<Row>(sql`
    UPDATE ${column(table.name)} SET ${join(
      values.map(({ name, value }) => sql`${name} = ${value}`),
      ', ',
    )}
    WHERE ${where}
    RETURNING ${visibleColumns(table)}`)
}

export const visibleColumns = (table: Table) => join(Object.keys(table.columns).map(column), ', ')

function assignments(table: Table, record: Values) {
  const types = new Map(Object.entries({ ...table.columns, ...table.secret }))
  checkValue(table.schema, record, table.name)
  const assigned = Object.entries(record)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => {
      const type = types.get(name)
      if (!type) throw new BadRequest(`${table.name} has no ${name}`)
      return { name: column(name), value: sql`${columnValue(type, value)}` }
    })
  checkRecordSize(
    table.name,
    assigned.flatMap(({ value }) => value.values),
  )
  return assigned
}

// Dates have many forms, which the database column checks.
const ajv = new Ajv({ formats: { 'date-time': true, date: true } })
const checks = new Map<TSchema, ReturnType<typeof ajv.compile>>()

/** Refuses what the schema does not allow; `place` names it in the error. */
export function checkValue(schema: TSchema, value: unknown, place: string): void {
  const isValid = checks.get(schema) ?? ajv.compile(schema)
  checks.set(schema, isValid)
  if (isValid(value)) return
  const [fault] = isValid.errors ?? []
  throw new BadRequest(`${place}${fault?.instancePath ?? ''} ${fault?.message ?? 'is not valid'}`)
}

/** Whether the database has refused a record because another one has what only one may have. */
export const isDuplicate = (error: unknown): boolean => (error as { code?: unknown } | null)?.code === '23505'

/**
 * Whether the database has refused a value that its column cannot hold, or one too long for an index. A parameter that
 * it does not know (22023), such as the name of a time zone, is this server's own fault.
 */
export function isImpossibleValue(error: unknown): boolean {
  const code = String((error as { code?: unknown } | null)?.code)
  return /^(22...|54000)$/.test(code) && code !== '22023'
}
