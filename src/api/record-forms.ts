import type { ToChange } from '@/store/screen-parameters'
import type { Changes, RecordService } from './services'

/** The record that a form is to change, as the server has it now. */
export async function readAnew<Row extends { uid: string }>(
  service: Pick<RecordService<Row>, 'find'>,
  { uid }: ToChange<Row>,
): Promise<Row> {
  const [record] = await service.find({ query: { uid, $limit: -1 } })
  if (!record) throw new Error(`There is no record ${uid} any more`)
  return record
}

/**
 * What a Save writes: the fields in which what the form shows `now` is not what is stored. Where a form writes the same
 * thing in another way than it is stored, it says how it would have sent the field `atFirst`, and only what its user has
 * changed since then counts. What follows from other records is never among these: they may have changed since this one
 * was stored.
 *
 * The server hears what stood there `before`, so that of a block or a list it takes only what differs, and what others
 * have written meanwhile stays. Undefined when there is nothing to write.
 */
export function changesOf<Record extends object>(stored: Record, now: Partial<Record>, atFirst: Partial<Record> = {}) {
  const found = { ...stored, ...atFirst }
  const names = Object.keys(now) as (keyof Record)[]
  const changed = names.filter((name) => now[name] !== undefined && !isSame(found[name], now[name]))
  if (!changed.length) return undefined
  const changes = changed.map((name) => [name, now[name]])
  const before = changed.map((name) => [name, foundIn(stored[name], found[name])])
  return { ...Object.fromEntries(changes), before: Object.fromEntries(before) } as Changes<Record>
}

/** Sends them, if there are any; answers the record as it is then. */
export async function saveChanges<Row extends { id: number }>(
  service: Pick<RecordService<Row>, 'patch'>,
  record: Row,
  now: Partial<Row>,
  atFirst?: Partial<Row>,
): Promise<Row> {
  const changes = changesOf(record, now, atFirst)
  return changes ? service.patch(record.id, changes) : record
}

/** What a form has filled in by itself stood nowhere: it is no change, and goes along with one in the same block. */
function foundIn(stored: unknown, found: unknown): unknown {
  if (isNothing(stored)) return undefined
  if (!isBlock(stored) || !isBlock(found)) return found
  return Object.fromEntries(Object.entries(found).map(([name, part]) => [name, foundIn(stored[name], part)]))
}

const isBlock = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Turning nothing into an empty text, list or block changes nothing. The database holds it the same way. */
function isSame(one: unknown, other: unknown): boolean {
  if (isNothing(one) || isNothing(other)) return isNothing(one) && isNothing(other)
  if (typeof one !== 'object' || typeof other !== 'object') return one === other
  const [ones, others] = [one, other] as Record<string, unknown>[]
  return Object.keys({ ...ones, ...others }).every((name) => isSame(ones?.[name], others?.[name]))
}

function isNothing(value: unknown): boolean {
  if (typeof value === 'object') return Object.values(value ?? {}).every(isNothing)
  return value === undefined || value === ''
}
