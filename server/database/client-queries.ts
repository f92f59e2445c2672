import { BadRequest } from '@feathersjs/errors'
import type { Database } from './connection'
import { allOf, anyOf, column, join, json, raw, type Sql, sql } from './sql'
import type { ColumnType, Table } from './tables'

/** A query as a client sends it: columns with values or operators, and `$select`, `$sort`, `$limit` and the like. */
export type ClientQuery = Record<string, unknown>

const MOST_ROWS = 5000

/** Counts, groups and lists of `user-logs.context` go by what the log is about, whichever player wrote it. */
const comparedBy: Record<string, string> = { context: 'context_key' }

/**
 * Answers a client's query: a page, the total alone for `$limit: 0`, the plain list for `$limit: -1`.
 * `source` is what the client may see of the table: conditions on anything else find nothing.
 */
export async function answerQuery(database: Database, table: Table, query: ClientQuery, source: Sql) {
  const { $limit, $skip, ...rest } = query
  const limit = $limit === undefined ? MOST_ROWS : wholeNumber($limit, -1)
  const skip = wholeNumber($skip ?? 0)
  const rows = rowsOf(table, rest, source)
  const count = async () => {
    const [counted] = await database.rows<{ total: number }>(sql`SELECT count(*)::integer AS total FROM (${rows}) AS matches`)
    return counted?.total ?? 0
  }

  if (limit === 0) return { total: await count() }
  const most = limit === -1 ? raw('ALL') : sql`${Math.min(limit, MOST_ROWS)}`
  const data = await database.rows(sql`${rows} LIMIT ${most} OFFSET ${skip}`)
  if (limit === -1) return data
  const isWhole = data.length < limit && (data.length > 0 || skip === 0)
  return { total: isWhole ? skip + data.length : await count(), limit, skip, data }
}

function rowsOf(table: Table, query: ClientQuery, source: Sql): Sql {
  const { $select, $sort, $distinct, $group, $max, ...conditions } = query
  const from = sql`FROM ${source} WHERE ${whereOf(table, conditions)}`

  if ($distinct !== undefined) {
    return sql`SELECT ${compared(table, $distinct)} AS "Target" ${from} GROUP BY 1 ORDER BY min(id)`
  }
  if ($group !== undefined) {
    const groups = [$group].flat().map((name) => sql`${compared(table, name)} AS ${column(String(name))}`)
    if ($max !== undefined && $max !== 'id') throw new BadRequest('$max knows the id only')
    const newest = $max ? raw(`, (array_agg(id ORDER BY "createdAt" DESC, id DESC))[1] AS "maxId"`) : raw('')
    const positions = groups.map((_, index) => raw(String(index + 1)))
    return sql`SELECT ${join(groups, ', ')}${newest} ${from} GROUP BY ${join(positions, ', ')} ORDER BY min(id)`
  }
  return sql`SELECT ${selected(table, $select, conditions)} ${from} ORDER BY ${sorted(table, $sort)}`
}

function selected(table: Table, $select: unknown, { context }: ClientQuery): Sql {
  const names = Array.isArray($select) ? $select.filter((name) => table.columns[name]) : Object.keys(table.columns)
  // Whoever asks with a list of contexts compares the answers with that list.
  const byKey = isOperators(context)
  return join(
    (names.length ? names : ['id']).map((name) =>
      byKey && comparedBy[name] ? sql`${compared(table, name)} AS ${column(name)}` : column(name),
    ),
    ', ',
  )
}

function compared(table: Table, name: unknown): Sql {
  typeOf(table, name)
  return column(comparedBy[String(name)] ?? String(name))
}

function sorted(table: Table, $sort: unknown = table.name === 'user_logs' ? { updatedAt: -1, id: -1 } : {}): Sql {
  const keys = Object.entries($sort as Record<string, unknown>).flatMap(([sent, direction]) => {
    const name = Object.keys(table.columns).find((known) => known.toLowerCase() === sent.toLowerCase())
    if (!name) throw new BadRequest(`There is no column ${sent} to sort by`)
    const parts =
      name === 'name'
        ? ['lastname', 'firstname', 'middlename'].map((part) => sql`coalesce(lower(name ->> ${part}), '')`)
        : [column(name)]
    return parts.map((part) => sql`${part} ${raw(Number(direction) === -1 ? 'DESC' : 'ASC')}`)
  })
  return join([...keys, column('id')], ', ')
}

/** The conditions of a query as SQL. */
export function whereOf(table: Table, conditions: ClientQuery): Sql {
  return allOf(
    Object.entries(conditions)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => {
        if (name === '$or') return anyOf(listOf(value).map((one) => whereOf(table, one as ClientQuery)))
        const type = typeOf(table, name)
        if (type === 'jsonb') return jsonCondition(column(name), value, name)
        if (!isOperators(value)) return isOneOf(name, type, value)
        return allOf(Object.entries(value).map(([operator, operand]) => compare(name, type, operator, operand)))
      }),
  )
}

function isOneOf(name: string, type: ColumnType, value: unknown): Sql {
  if (value === null) return sql`${column(name)} IS NULL`
  if (!Array.isArray(value)) return sql`${column(name)} = ${columnValue(type, value)}`
  return sql`${column(name)} = ANY(${value.map((one) => columnValue(type, one))}::${raw(type)}[])`
}

function compare(name: string, type: ColumnType, operator: string, operand: unknown): Sql {
  switch (operator) {
    case '$in':
      return isOneOf(name, type, listOf(operand))
    case '$ne':
      return operand === null
        ? sql`${column(name)} IS NOT NULL`
        : sql`${column(name)} <> ${columnValue(type, operand)}`
    case '$gt':
    case '$gte':
    case '$lt':
    case '$lte':
      return sql`${column(name)} ${raw(comparisons[operator])} ${columnValue(type, operand)}`
    case '$like':
    case '$iLike':
      return matchesText(name, operator, String(operand))
    default:
      throw new BadRequest(`${operator} is not possible on ${name}`)
  }
}

const comparisons = { $gt: '>', $gte: '>=', $lt: '<', $lte: '<=' }

function matchesText(name: string, operator: '$like' | '$iLike', pattern: string): Sql {
  if (name === 'username') return sql`lower(username) = ${pattern.toLowerCase()}`
  if (name === 'belongs_to') {
    // Below a class in the tree, and not below a sibling whose id begins with the same letters.
    const id = pattern.replace(/%$/, '')
    return sql`(belongs_to = ${id} OR starts_with(belongs_to, ${`${id}_`}))`
  }
  return sql`${column(name)} ${raw(operator === '$like' ? 'LIKE' : 'ILIKE')} ${literalPattern(pattern)}`
}

/** One "%" at the start and one at the end stand for any text; every other sign stands for itself. */
function literalPattern(pattern: string): string {
  const [, start = '', text = '', end = ''] = /^(%?)(.*?)(%?)$/s.exec(pattern) ?? []
  return start + text.replace(/[\\%_]/g, '\\$&') + end
}

/** `value` inside of a JSON column: contained as a whole, but for the keys that carry operators. */
function jsonCondition(place: Sql, value: unknown, name = ''): Sql {
  if (value === null) return sql`${place} IS NULL`
  if (isOperators(value)) {
    return allOf(Object.entries(value).map(([operator, operand]) => compareJson(place, operator, operand, name)))
  }
  if (typeof value !== 'object' || Array.isArray(value)) return sql`${place} @> ${json(value)}`
  const entries = Object.entries(value).filter(([, inner]) => inner !== undefined)
  const contained = entries.filter(([, inner]) => !isOperators(inner))
  return allOf([
    sql`${place} @> ${json(Object.fromEntries(contained))}`,
    ...entries
      .filter(([, inner]) => isOperators(inner))
      .map(([key, inner]) => jsonCondition(sql`(${place} -> ${key})`, inner)),
  ])
}

function compareJson(place: Sql, operator: string, operand: unknown, name: string): Sql {
  switch (operator) {
    case '$contains':
      return sql`${place} @> ${json(operand)}`
    case '$in': {
      const whole = comparedBy[name] ? column(comparedBy[name]) : place
      return anyOf(listOf(operand).map((one) => sql`${whole} = ${json(one)}`))
    }
    case '$or':
      return anyOf(listOf(operand).map((one) => jsonCondition(place, one)))
    case '$ne':
      if (operand === null) return sql`${place} IS NOT NULL`
      return sql`${place} <> ${json(operand)}`
    case '$gt':
    case '$gte':
    case '$lt':
    case '$lte':
      return sql`(${place} #>> '{}')::numeric ${raw(comparisons[operator])} ${Number(operand)}`
    case '$iLike':
      return sql`(${place} #>> '{}') ILIKE ${literalPattern(String(operand))}`
    default:
      throw new BadRequest(`${operator} is not possible there`)
  }
}

/** The form in which a column takes a value that a client sent. */
export function columnValue(type: ColumnType, value: unknown): unknown {
  if (value === null || value === undefined) return null
  switch (type) {
    case 'jsonb':
      return JSON.stringify(value)
    case 'text':
      if (typeof value === 'object') break
      return String(value)
    case 'boolean':
      if (typeof value === 'boolean') return value
      if (value === 'true' || value === 'false') return value === 'true'
      break
    case 'integer':
      if (value !== '' && Number.isSafeInteger(Number(value))) return Number(value)
      break
    case 'timestamptz':
    case 'date':
      if (typeof value === 'string' && !Number.isNaN(Date.parse(value))) return dateValue(type, value)
  }
  throw new BadRequest(`${JSON.stringify(value)} is no ${type}`)
}

/**
 * A calendar day may come as an instant instead: local midnight of the day after it, as files are read.
 * Twelve hours earlier it is the day meant, from UTC-11 to UTC+12.
 */
function dateValue(type: ColumnType, value: string): string {
  if (type === 'date' && value.length === 10) return value
  const instant = new Date(value)
  if (type === 'timestamptz') return instant.toISOString()
  return new Date(instant.getTime() - 12 * 3_600_000).toISOString().slice(0, 10)
}

function typeOf({ columns }: Table, name: unknown): ColumnType {
  const type = typeof name === 'string' && Object.hasOwn(columns, name) ? columns[name] : undefined
  if (!type) throw new BadRequest(`There is no column ${name}`)
  return type
}

function isOperators(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && Object.keys(value).some((key) => key.startsWith('$'))
}

function listOf(value: unknown): unknown[] {
  if (Array.isArray(value)) return value
  throw new BadRequest('A list is missing')
}

function wholeNumber(value: unknown, least = 0): number {
  const number = Number(value)
  if (Number.isInteger(number) && number >= least) return number
  throw new BadRequest(`${value} is no number of rows`)
}
