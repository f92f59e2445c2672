import type { Database } from '../connection'
import { checkValue } from '../records'
import { json, sql } from '../sql'
import type { Table } from '../tables'
import { type Columns, mergeParts } from './merge-parts'

/**
 * A form may have been opened before others changed the record. Where it says what it has found `before`, it changes of
 * a block or a list only what its user has changed; what is sent without that replaces what is stored.
 */
export async function joinForm(
  database: Database,
  table: Table,
  { before, ...sent }: Columns,
  stored: Columns,
): Promise<Columns> {
  if (!before) return sent
  const joined = Object.keys(sent).filter((name) => name in table.columns)
  const only = (names: string[], record: Columns) => Object.fromEntries(names.map((name) => [name, record[name]]))
  // Single values have forms that the rules of their table know. What was there before may be of an older kind.
  const blocks = joined.filter((name) => typeof sent[name] === 'object' && sent[name] !== null)
  checkValue(table.schema, only(blocks, sent), table.name)

  const theirs = only(joined, sent)
  const [found] = await database.rows<{ parts: string[] }>(sql`
    SELECT ARRAY(SELECT changed_parts(NULL, ${json(only(joined, before as Columns))}, ${json(theirs)})) AS parts`)
  const there = Object.fromEntries((found?.parts ?? []).map((part) => [part, 1]))
  return { ...sent, ...mergeParts({ ours: only(joined, stored), here: {}, theirs, there, winsTies: 'ours' }) }
}
