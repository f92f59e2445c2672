import { column, raw, type Sql, sql } from '../sql'

/**
 * A PostgreSQL server has a process for this. Without it, a year of logs is slow to search. Everybody else's statements
 * go between these, so each is about one table.
 */
export async function tidyUp(report: <Row>(query: Sql) => Promise<Row[]>): Promise<void> {
  const all = await report<{ name: string }>(sql`SELECT oid::regclass AS name FROM pg_class WHERE relkind = 'r'`)
  for (const { name } of all) await report(raw(`VACUUM ${name}`))
  // Samples of a table tell nothing new until a tenth of it has changed. The counters begin anew with every start.
  const changed = await report<{ name: string }>(sql`
    SELECT relname AS name FROM pg_class
    WHERE relkind = 'r' AND relnamespace = current_schema()::regnamespace
      AND (pg_stat_get_analyze_count(oid) = 0 OR pg_stat_get_mod_since_analyze(oid) > greatest(reltuples, 0) / 10)`)
  for (const { name } of changed) await report(sql`ANALYZE ${column(name)}`)
}
