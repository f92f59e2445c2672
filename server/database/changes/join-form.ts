import type { Database } from '../connection'
import { json, sql } from '../sql'
import { type Columns, mergeParts } from './merge-parts'

/**
 * A form may have been opened before others changed the record. Where it says what it has found `before`, it changes of
 * a block or a list only what its user has changed; what is sent without that replaces what is stored.
 */
export async function joinForm(database: Database, { before, ...sent }: Columns, stored: Columns): Promise<Columns> {
  if (!before) return sent
  const [found] = await database.rows<{ parts: string[] }>(sql`
    SELECT ARRAY(SELECT changed_parts(NULL, ${json(before)}, ${json(sent)})) AS parts`)
  const ours = Object.fromEntries(Object.keys(sent).map((name) => [name, stored[name]]))
  const there = Object.fromEntries((found?.parts ?? []).map((part) => [part, 1]))
  return mergeParts({ ours, here: {}, theirs: sent, there, winsTies: 'ours' })
}
