import { AsyncLocalStorage } from 'node:async_hooks'
import { join } from 'node:path'
import pg from 'pg'
import type { Settings } from '../settings'
import type { Sql } from './sql'

const { builtins, setTypeParser } = pg.types
setTypeParser(builtins.TIMESTAMPTZ, (text) => new Date(text).toISOString())
setTypeParser(builtins.DATE, (text) => text)

export interface Database {
  rows<Row = Record<string, unknown>>(query: Sql): Promise<Row[]>
  /** All of the queries that the work makes are kept together, or none. */
  transaction<Result>(work: () => Promise<Result>): Promise<Result>
  close(): Promise<void>
}

/** The PostgreSQL server that the settings name, or else one of our own inside this process. */
export async function openDatabase({ databaseUrl, dataFolder }: Pick<Settings, 'databaseUrl' | 'dataFolder'>) {
  if (databaseUrl) return databaseOn(new pg.Pool({ connectionString: databaseUrl }))
  return openEmbeddedDatabase(join(dataFolder, 'database'))
}

/** Without a folder it is gone after closing. */
export async function openEmbeddedDatabase(folder?: string): Promise<Database> {
  const { startEmbedded } = await import('./embedded')
  const { connection, stop } = await startEmbedded(folder)
  return databaseOn(new pg.Pool({ ...connection, max: 1, idleTimeoutMillis: 0 }), stop)
}

function databaseOn(pool: pg.Pool, afterClosing?: () => Promise<void>): Database {
  pool.on('error', (error) => console.error('A connection to the database was lost:', error.message))

  /** The connection of the transaction that the current work belongs to. */
  const current = new AsyncLocalStorage<pg.PoolClient>()

  async function withConnection<Result>(work: (connection: pg.PoolClient) => Promise<Result>): Promise<Result> {
    const open = current.getStore()
    if (open) return work(open)
    const connection = await pool.connect()
    try {
      return await work(connection)
    } finally {
      connection.release()
    }
  }

  return {
    rows: async <Row>({ text, values }: Sql) =>
      (await withConnection((connection) => connection.query(text, values))).rows as Row[],

    transaction: (work) =>
      withConnection(async (connection) => {
        if (current.getStore()) return work()
        await connection.query('BEGIN')
        try {
          const result = await current.run(connection, work)
          await connection.query('COMMIT')
          return result
        } catch (error) {
          await connection.query('ROLLBACK')
          throw error
        }
      }),

    async close() {
      await pool.end()
      await afterClosing?.()
    },
  }
}
