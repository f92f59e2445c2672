import { BadRequest } from '@feathersjs/errors'
import { MOST_NARROW_ROWS, MOST_ROWS } from './bounds'
import { comparedAs, type Conditions, isOperators, whereOf } from './conditions'
import type { Database } from './connection'
import { column, join, raw, type Sql, sql } from './sql'
import type { Table } from './tables'

/** Conditions, and how the answer shall look: `$select`, `$sort`, `$limit`, `$skip`, `$distinct`, `$group`, `$max`. */
export type ClientQuery = Conditions

const PAGE_ROWS = 5000

/**
 * Answers a client's query: a page, the total alone for `$limit: 0`, the plain list for `$limit: -1`.
 * `source` is what the client may see of the table: conditions on anything else find nothing.
 */
export async function answerQuery(database: Database, table: Table, query: ClientQuery, source: Sql) {
  const { $limit = PAGE_ROWS, $skip = 0, ...rest } = query
  const [limit, skip] = [numberOfRows($limit, -1), numberOfRows($skip)]
  const { found, order } = rowsOf(table, rest, source)
  const ask = isAboutManyLogs(table, query) ? database.report : database.rows
  const count = async (rows: Sql) =>
    (await ask<{ total: number }>(sql`SELECT count(*)::integer AS total FROM (${rows}) AS found`))[0]?.total ?? 0

  if (limit === 0) return { total: await count(found) }
  if (limit === -1) {
    const most = isNarrow(query) ? MOST_NARROW_ROWS : MOST_ROWS
    const tooMany = new BadRequest(`These are more than ${most} records: ask for fewer, or for their number`)
    // Only the logs are so many that putting them in order takes long.
    if (table.name === 'user_logs' && (await count(sql`${found} LIMIT ${most + 1}`)) > most) throw tooMany
    const rows = await ask(sql`${found} ORDER BY ${order} LIMIT ${most + 1} OFFSET ${skip}`)
    if (rows.length > most) throw tooMany
    return rows
  }

  const most = Math.min(limit, PAGE_ROWS)
  const data = await ask(sql`${found} ORDER BY ${order} LIMIT ${most} OFFSET ${skip}`)
  const isLastPage = data.length < most && (data.length > 0 || skip === 0)
  return { total: isLastPage ? skip + data.length : await count(found), limit, skip, data }
}

function isNarrow({ $distinct, $group, $select }: ClientQuery): boolean {
  const columns = $distinct ?? $group ?? $select
  return Array.isArray(columns) && columns.length <= 3 && !columns.includes('outcome')
}

/** The player asks for the logs of one person or one sitting; who asks for more is making a report. */
const isAboutManyLogs = (table: Table, { id, actor, session_uid }: ClientQuery) =>
  table.name === 'user_logs' && [id, actor, session_uid].every((name) => name === undefined || typeof name === 'object')

function rowsOf(table: Table, query: ClientQuery, source: Sql): { found: Sql; order: Sql } {
  const { $select, $sort, $distinct, $group, $max, ...conditions } = query
  const from = sql`FROM ${source} WHERE ${whereOf(table, conditions)}`
  const firstAppearance = raw('min(id)')

  if ($distinct !== undefined) {
    return { found: sql`SELECT ${comparedAs(table, $distinct)} AS "Target" ${from} GROUP BY 1`, order: firstAppearance }
  }
  if ($group !== undefined) {
    // Sorted as the index of the evaluated attempts is, which are so many that putting them in order takes long.
    const names = [...new Set([$group].flat())].sort()
    if (!names.length) throw new BadRequest('Grouped by what?')
    const columns = names.map((name) => sql`${comparedAs(table, name)} AS ${column(String(name))}`)
    // By time, since ids of records that came by synchronisation say nothing about their age.
    if ($max === 'id') columns.push(raw(`(array_agg(id ORDER BY "createdAt" DESC, id DESC))[1] AS "maxId"`))
    const places = names.map((_, index) => raw(String(index + 1)))
    return { found: sql`SELECT ${join(columns, ', ')} ${from} GROUP BY ${join(places, ', ')}`, order: firstAppearance }
  }
  return { found: sql`SELECT ${selected(table, $select, conditions)} ${from}`, order: sorted(table, $sort) }
}

/** Columns that the caller cannot have are left out. */
function selected(table: Table, $select: unknown, { context }: Conditions): Sql {
  const names = Object.keys(table.columns).filter((name) => !Array.isArray($select) || $select.includes(name))
  // Whoever asks with a list of contexts looks the answers up in that list.
  const shown = (name: string) => (name === 'context' && isOperators(context) ? comparedAs(table, name) : column(name))
  return join(names.length ? names.map((name) => sql`${shown(name)} AS ${column(name)}`) : [column('id')], ', ')
}

const defaultSort: Record<string, object> = {
  /** The newest version of an asset is the valid one. */
  assets: { updatedAt: -1, id: -1 },
  user_logs: { updatedAt: -1, id: -1 },
}

export function sorted(table: Table, $sort: unknown): Sql {
  const keys = Object.entries($sort ?? defaultSort[table.name] ?? {}).flatMap(([sent, direction]) => {
    const name = Object.keys(table.columns).find((known) => known.toLowerCase() === sent.toLowerCase())
    if (!name) throw new BadRequest(`There is no column ${sent} to sort by`)
    const nameParts = ['lastname', 'firstname', 'middlename'].map((part) => sql`coalesce(lower(name ->> ${part}), '')`)
    const parts = name === 'name' ? nameParts : [column(name)]
    return parts.map((part) => sql`${part} ${raw(Number(direction) === -1 ? 'DESC' : 'ASC')}`)
  })
  return join([...keys, column('id')], ', ')
}

function numberOfRows(value: unknown, least = 0): number {
  const number = Number(value)
  if (Number.isInteger(number) && number >= least) return number
  throw new BadRequest(`${value} is no number of rows`)
}
