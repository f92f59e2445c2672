import { BadRequest, NotFound } from '@feathersjs/errors'
import type { Id, NullableId } from '@feathersjs/feathers'
import { viewFor } from '../access/reach'
import type { Call } from '../access/caller'
import { namesRecords } from '../access/well-formed'
import { answerQuery, type ClientQuery } from '../database/client-queries'
import { whereOf } from '../database/conditions'
import { insertRecord, updateRecords } from '../database/records'
import { sql } from '../database/sql'
import type { Table } from '../database/tables'
import type { SiteServer } from '../site-server'

export type Values = Record<string, unknown>

/** What a kind of record asks beyond its schema. To refuse something, throw. */
export interface Rules<Row> {
  /** The query as the caller may ask it. */
  find?(query: ClientQuery, call: Call): ClientQuery
  /** Completes a new record. */
  create?(record: Values, call: Call): Values | Promise<Values>
  /** Says which of the changes this record takes. */
  patch?(changes: Values, stored: Row, call: Call): Values | Promise<Values>
  /** The column that names the records of a patch without id; without it every patch needs an id. */
  namedBy?: string
}

/** Keeps records of one kind: answers what clients ask about them and takes what they write. */
export function recordService<Row extends { id: Id }>({ database }: SiteServer, table: Table, rules: Rules<Row> = {}) {
  async function find(query: ClientQuery, call: Call) {
    return answerQuery(database, table, rules.find?.(query, call) ?? query, viewFor(call.caller, table))
  }

  async function get(id: Id, call: Call): Promise<Row> {
    const [row] = (await find({ id, $limit: -1 }, call)) as Row[]
    if (!row) throw new NotFound(`There is no record ${id}`)
    return row
  }

  return {
    find: (call: Call) => find(call.query, call),
    get,

    async create(body: Values, call: Call) {
      const sent = withoutServerColumns(body)
      const record = (await rules.create?.(sent, call)) ?? sent
      return insertRecord<Row>(database, table, { ...record, site_uuid: call.site_uuid })
    },

    async patch(id: NullableId, body: Values, call: Call) {
      return database.transaction(async () => {
        const stored = id === null ? await namedRows(call) : [await get(id, call)]
        const changed: Row[] = []
        for (const row of stored) {
          const sent = withoutServerColumns(body)
          const changes = (await rules.patch?.(sent, row, call)) ?? sent
          changed.push(
            ...(await updateRecords<Row>(database, table, { ...changes, is_synced: false }, sql`id = ${row.id}`)),
          )
        }
        return id === null ? changed : changed[0]
      })
    },
  }

  /** The records that a query names. A name that got lost on the way must not mean all of them. */
  async function namedRows({ query, caller }: Call): Promise<Row[]> {
    if (!rules.namedBy || !namesRecords(query[rules.namedBy])) throw new BadRequest(`Which record of ${table.name}?`)
    return database.rows<Row>(sql`SELECT * FROM ${viewFor(caller, table)} WHERE ${whereOf(table, query)}`)
  }
}

const serverColumns = new Set(['id', 'uid', 'site_uuid', 'createdAt', 'updatedAt', 'is_synced'])

/** Clients send whole records back; these columns are the server's own. */
export function withoutServerColumns(body: Values): Values {
  return Object.fromEntries(Object.entries(body).filter(([name]) => !serverColumns.has(name)))
}
