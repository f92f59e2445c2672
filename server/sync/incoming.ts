import { isDeepStrictEqual } from 'node:util'
import { BadRequest, FeathersError, Forbidden } from '@feathersjs/errors'
import { withTimesAsSent } from '../database/changes/times-as-sent'
import { checkValue, isDuplicate, isImpossibleValue } from '../database/records'
import { allOf, column, join, json, type Sql, sql } from '../database/sql'
import type { SchoolCall } from '../hosted/school-call'
import type { Arrival } from './arrival'
import { inReach, type Kind, kindOf, travellingColumns } from './kinds'
import { mergeRecords, type Row } from './merge'

/** A record that this server does not take; `place` is the one in its batch. */
export interface Refusal {
  place: number
  reason: string
}

/** A row of this server, and what travels of it. */
interface Own {
  id: number | string
  row: Row
}

/** Takes a batch from the other server, as often as it comes. One bad record keeps no other from arriving. */
export async function takeChanges(call: SchoolCall, { serviceName, rows }: { serviceName: string; rows: Row[] }) {
  const kind = kindOf(serviceName)

  async function takeByHalves(part: Row[], place: number): Promise<Refusal[]> {
    try {
      await call.database.transaction(() => take(call, kind, part))
      return []
    } catch (error) {
      const reason = faultOfRecord(error)
      if (!reason) throw error
      if (part.length < 2) return [{ place, reason }]
      const half = Math.ceil(part.length / 2)
      return [
        ...(await takeByHalves(part.slice(0, half), place)),
        ...(await takeByHalves(part.slice(half), place + half)),
      ]
    }
  }
  return takeByHalves(rows, 0)
}

function faultOfRecord(error: unknown): string | undefined {
  if (error instanceof FeathersError) return error.message
  if (isDuplicate(error)) return 'another record has this name'
  return isImpossibleValue(error) ? 'one of its values is not possible' : undefined
}

async function take(call: SchoolCall, kind: Kind, sent: Row[]): Promise<void> {
  const { database, settings, site_uuid } = call
  // A batch whose sender has given up may still be at work when it comes again.
  await database.rows(sql`SELECT pg_advisory_xact_lock(hashtext('sync'), hashtext(${site_uuid}))`)

  const rows = await withoutRemoved(
    call,
    kind,
    sent.map((row) => checked(kind, row)),
  )
  await kind.takeTurn?.(database, rows)
  const keysOf = (some: Row[]) => sql`${column(kind.key)} = ANY(${some.map((row) => row[kind.key])})`
  const known = new Map((await findOwn(call, kind, keysOf(rows))).map((own) => [own.row[kind.key], own]))

  const arrivals: Arrival[] = []
  const [added, changed]: [object[], object[]] = [[], []]
  for (const row of rows) {
    const own = known.get(row[kind.key]) ?? (await findOwn(call, kind, kind.twin?.(row)))[0]
    if (!own) {
      added.push({ ...row, site_uuid, is_synced: true })
      arrivals.push({ row })
      continue
    }
    const { id, row: ours } = own
    const theirs = kind.withOwnParts?.(row, ours) ?? row
    const meeting = { ours, theirs, hosted: settings.hosted }
    const merged = (kind.merge ?? mergeRecords)(meeting, kind)
    // Where anything of ours has won, it travels back.
    changed.push({ ...merged, id, is_synced: isDeepStrictEqual(merged, theirs) })
    arrivals.push({ before: ours, row: merged })
  }
  await withTimesAsSent(database, () => store(call, kind, added, changed))
  await kind.follow?.(call, arrivals)
}

/** A newer server's further columns are left out, and those that an older one lacks are empty. */
function checked(kind: Kind, sent: Row): Row {
  const entries = travellingColumns(kind).map((name) => [name, sent?.[name] ?? null])
  const row: Row = Object.fromEntries(entries)
  const isTimed = [row.createdAt, row.updatedAt].every((time) => !Number.isNaN(Date.parse(time)))
  if (!row[kind.key] || !isTimed) throw new BadRequest('its key or one of its times is missing')
  checkValue(kind.table.schema, Object.fromEntries(entries.filter(([, value]) => value !== null)), kind.table.name)
  kind.check?.(row)
  return row
}

async function withoutRemoved({ database, site_uuid }: SchoolCall, kind: Kind, rows: Row[]): Promise<Row[]> {
  if (kind.removedWith === null) return rows
  const { name } = kind.removedWith ?? kind.table
  const uidOf = (row: Row) => `${name} ${row[kind.key]}`
  const removals = await database.rows<{ uid: string }>(
    sql`SELECT uid FROM removals WHERE site_uuid = ${site_uuid} AND uid = ANY(${rows.map(uidOf)})`,
  )
  return rows.filter((row) => !removals.some(({ uid }) => uid === uidOf(row)))
}

async function findOwn({ database, site_uuid }: SchoolCall, kind: Kind, where?: Sql): Promise<Own[]> {
  if (!where) return []
  // The school is asked about last: a database that knows nothing of its new rows yet would search all of that school.
  const rows = await database.rows<Row & { own: Own['id'] }>(sql`
    SELECT id AS own, ${join(travellingColumns(kind).map(column), ', ')}
    FROM ${column(kind.table.name)} WHERE ${where} AND ${inReach(kind, site_uuid)} IS TRUE ORDER BY id FOR UPDATE`)
  return rows.map(({ own, ...row }) => ({ id: own, row }))
}

/** Throws unless every row lies within the school's reach afterwards. */
async function store({ database, site_uuid }: SchoolCall, kind: Kind, added: object[], changed: object[]) {
  const table = column(kind.table.name)
  const names = [...travellingColumns(kind), 'is_synced'].map(column)
  const columns = join(names, ', ')
  const sentColumns = join(
    names.map((name) => sql`sent.${name}`),
    ', ',
  )
  if (kind.exchanged) {
    // Neither of the two is free before both are.
    const name = column(kind.exchanged)
    await database.rows(sql`
      UPDATE ${table} SET ${name} = NULL FROM jsonb_populate_recordset(NULL::${table}, ${json(changed)}) AS sent
      WHERE ${table}.id = sent.id AND ${table}.${name} IS DISTINCT FROM sent.${name}`)
  }
  const written = await database.rows<Pick<Own, 'id'>>(sql`
    WITH added AS (
      INSERT INTO ${table} (site_uuid, ${columns})
      SELECT site_uuid, ${columns} FROM jsonb_populate_recordset(NULL::${table}, ${json(added)}) RETURNING id
    ), changed AS (
      UPDATE ${table} SET (${columns}) = (${sentColumns})
      FROM jsonb_populate_recordset(NULL::${table}, ${json(changed)}) AS sent
      WHERE ${table}.id = sent.id RETURNING ${table}.id
    )
    SELECT id FROM added UNION ALL SELECT id FROM changed`)
  const isAllowed = allOf([inReach(kind, site_uuid), sql`(${kind.fits?.(site_uuid) ?? sql`TRUE`})`])
  const [stray] = await database.rows(sql`
    SELECT FROM ${table} WHERE id = ANY(${written.map(({ id }) => id)}) AND ${isAllowed} IS NOT TRUE`)
  if (stray) throw new Forbidden('it names somebody or something that this school does not have there')
}
