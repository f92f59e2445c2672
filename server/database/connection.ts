import { AsyncLocalStorage } from 'node:async_hooks'
import { join } from 'node:path'
import pg from 'pg'
import type { Settings } from '../settings'
import { startEmbedded } from './embedded/embedded'
import { rightOfWay } from './embedded/right-of-way'
import { tidyUp } from './embedded/tidy-up'
import { type Sql, sql } from './sql'

const TIDY_UP_EVERY = 60 * 60_000
const DEADLOCK = '40P01'

const { builtins, setTypeParser } = pg.types
setTypeParser(builtins.TIMESTAMPTZ, (text) => new Date(text).toISOString())
setTypeParser(builtins.DATE, (text) => text)

export interface Database {
  rows<Row = Record<string, unknown>>(query: Sql): Promise<Row[]>
  /** The same for a statement that adds up much: it lets a class that submits go first. */
  report<Row = Record<string, unknown>>(query: Sql): Promise<Row[]>
  /** All of the queries that the work makes are kept together, or none. It may run twice, so it changes nothing else. */
  transaction<Result>(work: () => Promise<Result>): Promise<Result>
  /** Answers undefined, and leaves the work undone, while any process does work of this name. */
  unlessRunning<Result>(name: string, work: () => Promise<Result>): Promise<Result | undefined>
  close(): Promise<void>
}

/** The PostgreSQL server that the settings name, or else one of our own inside this process. */
export async function openDatabase({ databaseUrl, dataFolder }: Pick<Settings, 'databaseUrl' | 'dataFolder'>) {
  return databaseUrl ? openNamedDatabase(databaseUrl) : openEmbeddedDatabase(join(dataFolder, 'database'))
}

async function openNamedDatabase(connectionString: string): Promise<Database> {
  const database = databaseOn(new pg.Pool({ connectionString }))
  try {
    await database.rows(sql`SELECT`)
  } catch (error) {
    await database.close()
    throw new Error(
      `DATABASE_URL leads to no database (${(error as Error).message}). ` +
        'It reads postgres://name:password@host/database, with letters and digits for the password.',
    )
  }
  if (/^[^?]*@[^?]*@/.test(connectionString)) {
    console.warn('pg_dump does not understand the password in DATABASE_URL, so backups fail: write %40 for its @.')
  }
  return database
}

async function openEmbeddedDatabase(folder: string): Promise<Database> {
  const { connection, stop } = await startEmbedded(folder)
  const database = databaseOn(new pg.Pool(connection), rightOfWay())

  const timer = setInterval(
    () => tidyUp(database.report).catch((error) => console.error('Not tidied up:', error)),
    TIDY_UP_EVERY,
  ).unref()
  const running = new Set<string>()
  return {
    ...database,
    // There is no other process, and no connection to spare for a lock.
    async unlessRunning(name, work) {
      if (running.has(name)) return undefined
      running.add(name)
      return work().finally(() => running.delete(name))
    },
    async close() {
      clearInterval(timer)
      await database.close()
      await stop()
    },
  }
}

const sideBySide: ReturnType<typeof rightOfWay> = { first: (work) => work(), afterOthers: (work) => work() }

/**
 * Of those who wait for one another the database undoes one, and the others go on: it begins again, as if it had waited
 * for them. So nothing but the database may keep what work inside a transaction has done.
 */
async function againAfterDeadlock<Result>(work: () => Promise<Result>): Promise<Result> {
  for (;;) {
    try {
      return await work()
    } catch (error) {
      if (!(error instanceof pg.DatabaseError && error.code === DEADLOCK)) throw error
    }
  }
}

function databaseOn(pool: pg.Pool, turns = sideBySide): Database {
  // Unheard, such an error would end the process. The pool hears it only while nobody uses the connection.
  pool.on('error', () => undefined)
  pool.on('connect', (connection) =>
    connection.on('error', (error) => console.error('A connection to the database was lost:', error.message)),
  )

  /** The connection of the transaction that the current work belongs to. */
  const current = new AsyncLocalStorage<pg.PoolClient>()

  async function withConnection<Result>(
    turn: keyof typeof turns,
    work: (connection: pg.PoolClient) => Promise<Result>,
  ) {
    const open = current.getStore()
    if (open) return work(open)
    return turns[turn](async () => {
      const connection = await pool.connect()
      // A server that shuts down says so before it hangs up: the next call must not get this connection.
      let isLost = false
      try {
        return await againAfterDeadlock(() => work(connection))
      } catch (error) {
        isLost = error instanceof pg.DatabaseError && error.code?.startsWith('57P') === true
        throw error
      } finally {
        connection.release(isLost)
      }
    })
  }

  const rowsIn =
    (turn: keyof typeof turns) =>
    async <Row>({ text, values }: Sql) =>
      (await withConnection(turn, (connection) => connection.query(text, values))).rows as Row[]

  return {
    rows: rowsIn('first'),
    report: rowsIn('afterOthers'),

    transaction: (work) =>
      withConnection('first', async (connection) => {
        if (current.getStore()) return work()
        await connection.query('BEGIN')
        try {
          const result = await current.run(connection, work)
          await connection.query('COMMIT')
          return result
        } catch (error) {
          // A lost connection has given up its transaction, and the first error says why.
          await connection.query('ROLLBACK').catch(() => undefined)
          throw error
        }
      }),

    async unlessRunning(name, work) {
      const connection = await pool.connect()
      const lock = 'hashtext(current_schema()), hashtext($1)'
      try {
        const { rows } = await connection.query(`SELECT pg_try_advisory_lock(${lock}) AS "isMine"`, [name])
        return rows[0].isMine ? await work() : undefined
      } finally {
        // A connection that is lost has given its lock up, as that of a process that dies does.
        await connection.query('SELECT pg_advisory_unlock_all()').catch(() => undefined)
        connection.release()
      }
    },

    close: () => pool.end(),
  }
}
