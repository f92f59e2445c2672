import { NotFound } from '@feathersjs/errors'
import type { Id, NullableId, Params } from '@feathersjs/feathers'
import { answerQuery, type ClientQuery, whereOf } from '../database/client-queries'
import type { Database } from '../database/connection'
import { insertRecord, updateRecords } from '../database/records'
import { column, type Sql, sql } from '../database/sql'
import type { Table } from '../database/tables'

export interface Call extends Params {
  query: ClientQuery
}

/** Keeps records of one kind and answers what clients ask about them. */
export function recordService(database: Database, table: Table) {
  const source = column(table.name)

  async function change(where: Sql, changes: Record<string, unknown>) {
    return updateRecords(database, table, changes, where)
  }

  return {
    find: ({ query }: Call) => answerQuery(database, table, query, source),

    async get(id: Id) {
      const [row] = (await answerQuery(database, table, { id, $limit: -1 }, source)) as unknown[]
      if (!row) throw new NotFound(`There is no record ${id}`)
      return row
    },

    create: (record: Record<string, unknown>) => insertRecord(database, table, record),

    async patch(id: NullableId, changes: Record<string, unknown>, { query }: Call) {
      if (id === null) return change(whereOf(table, query), changes)
      const [row] = await change(sql`id = ${id}`, changes)
      if (!row) throw new NotFound(`There is no record ${id}`)
      return row
    },
  }
}
