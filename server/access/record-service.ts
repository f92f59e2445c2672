import { BadRequest, Conflict, NotFound } from '@feathersjs/errors'
import type { Id, NullableId } from '@feathersjs/feathers'
import { joinForm } from '../database/changes/join-form'
import { checkSharedChange } from '../database/bounds'
import { answerQuery, type ClientQuery } from '../database/client-queries'
import { whereOf } from '../database/conditions'
import { insertRecord, updateRecords } from '../database/records'
import { column, sql } from '../database/sql'
import type { Table } from '../database/tables'
import type { Call } from './caller'
import { viewFor } from './reach'
import type { SiteServer } from './site-server'
import { isUuid, namesRecords } from './well-formed'

export type Values = Record<string, unknown>

/** What a kind of record asks beyond its schema. To refuse something, throw. */
export interface Rules<Row> {
  /** The query as the caller may ask it. */
  find?(query: ClientQuery, call: Call): ClientQuery
  /** Completes a new record. */
  create?(record: Values, call: Call): Values | Promise<Values>
  /** Says which of the changes this record takes, or answers `stored` itself where it holds them all already. */
  patch?(changes: Values, stored: Row, call: Call): Values | Promise<Values>
  /**
   * The form gives a new record its uid, so that a Save that is sent again after a lost answer leaves one record, with
   * what the form holds then. Says what `stored`, the record of the first try, becomes.
   */
  createAgain?(record: Values, stored: Row): Values | Promise<Values>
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
      const sent = withoutServerColumns(table, body)
      const record = { ...((await rules.create?.(sent, call)) ?? sent), site_uuid: call.site_uuid }
      const isNamed = rules.createAgain && body.uid !== undefined
      return isNamed ? createOnce({ ...record, uid: body.uid }, call) : insertRecord<Row>(database, table, record)
    },

    async patch(id: NullableId, body: Values, call: Call) {
      return database.transaction(async () => {
        // What the rules judge stays as it is until the change is kept, also when two of them cross.
        if (id !== null) {
          await database.rows(sql`SELECT FROM ${column(table.name)} WHERE ${whereOf(table, { id })} FOR UPDATE`)
        }
        const stored = id === null ? await namedRows(call) : [await get(id, call)]
        checkSharedChange(body, stored.length)
        const changed: Row[] = []
        for (const row of stored) {
          const sent = await joinForm(database, table, withoutServerColumns(table, body), row as Values)
          if (sent.isDeleted !== true) demandExistence(row)
          const changes = (await rules.patch?.(sent, row, call)) ?? sent
          changed.push(
            ...(changes === row
              ? [await get(row.id, call)]
              : await updateRecords<Row>(database, table, changes, sql`id = ${row.id}`)),
          )
        }
        return id === null ? changed : changed[0]
      })
    },
  }

  async function createOnce(record: Values, { caller }: Call): Promise<Row> {
    if (!isUuid(record.uid)) throw new BadRequest('The uid of a record is a UUID')
    return database.transaction(async () => {
      await database.rows(sql`SELECT pg_advisory_xact_lock(hashtext(${record.uid}))`)
      const [stored] = await database.rows<Row & Values>(sql`
        SELECT * FROM ${column(table.name)} WHERE uid = ${record.uid}`)
      if (!stored) return insertRecord<Row>(database, table, record)
      const isOwn = stored.site_uuid === caller.site_uuid && stored.created_by === caller.uid
      if (!isOwn) throw new Conflict('There is one already')
      demandExistence(stored)
      const changes = (await rules.createAgain?.(record, stored)) ?? {}
      return (await updateRecords<Row>(database, table, changes, sql`id = ${stored.id}`))[0] as Row
    })
  }

  /** The records that a query names. A name that got lost on the way must not mean all of them. */
  async function namedRows({ query, caller }: Call): Promise<Row[]> {
    if (!rules.namedBy || !namesRecords(query[rules.namedBy])) throw new BadRequest(`Which record of ${table.name}?`)
    // In one order: two that name the same people do not wait for each other.
    return database.rows<Row>(sql`
      SELECT * FROM ${viewFor(caller, table)} WHERE ${whereOf(table, query)} ORDER BY id FOR UPDATE`)
  }
}

/** A form may still be open when somebody deletes what it shows. */
function demandExistence(stored: object) {
  if ('isDeleted' in stored && stored.isDeleted) throw new Conflict('It has been deleted meanwhile')
}

const serverColumns = new Set(['id', 'uid', 'site_uuid', 'createdAt', 'updatedAt', 'is_synced'])

/** Clients send whole records back; these columns are the server's own, and so are those that it never shows. */
export function withoutServerColumns({ secret }: Table, body: Values): Values {
  return Object.fromEntries(Object.entries(body).filter(([name]) => !serverColumns.has(name) && !(name in secret)))
}
