import { FeathersError, Forbidden, GeneralError, NotAuthenticated } from '@feathersjs/errors'
import type { LiveAnswer, LiveCalls } from '@records/live-session'
import { createAdapter } from '@socket.io/postgres-adapter'
import pg from 'pg'
import type { Server } from 'socket.io'
import { maySignal } from '../access/access'
import { findCaller, type Session } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { connectionOf, liveClass, type LiveSocket } from './live-class'

/** Answers the signals of the live class on the clients' one socket. Answers how to stop, once the socket is closed. */
export function answerSignals(io: Server, site: SiteServer): () => void {
  const { database, settings } = site
  const pool = settings.databaseUrl ? meetOtherProcesses(io, settings.databaseUrl) : undefined
  const { handlers, stop } = liveClass(io, site)

  async function answer(
    socket: LiveSocket,
    session: Session | undefined,
    name: keyof LiveCalls,
    sent: unknown[],
  ): Promise<LiveAnswer<unknown>> {
    try {
      const caller = session && (await findCaller(database, session, settings.hosted))
      if (!caller) throw new NotAuthenticated('Sign in first')
      if (caller.shutOut || !maySignal(caller, name)) throw new Forbidden(caller.shutOut ?? 'Your role may not do this')
      return { answer: await handlers[name]({ caller, socket }, ...sent) }
    } catch (error) {
      if (!(error instanceof FeathersError)) console.error(`${name} failed:`, error)
      const { code, message } =
        error instanceof FeathersError ? error : new GeneralError('The server could not do this')
      return { code, refusal: message }
    }
  }

  io.on('connection', (socket) => {
    // In the order in which they were sent: a leaving must not overtake the joining.
    let last: Promise<unknown> = Promise.resolve()
    for (const name of Object.keys(handlers) as (keyof LiveCalls)[]) {
      socket.on(name, (...sent: unknown[]) => {
        const reply = sent.at(-1)
        const session = connectionOf(socket)?.session
        last = last
          .then(() => answer(socket, session, name, sent))
          .then((given) => typeof reply === 'function' && reply(given))
      })
    }
  })

  return () => {
    stop()
    void pool?.end()
  }
}

/** Teacher and learners of one session may each have drawn the port of another process. */
function meetOtherProcesses(io: Server, connectionString: string): pg.Pool {
  const pool = new pg.Pool({ connectionString, max: 3 })
  pool.on('error', () => undefined)
  // The adapter listens again after a lost connection, but never gives the lost one back.
  const inUse = new WeakSet<pg.PoolClient>()
  pool.on('acquire', (connection) => inUse.add(connection))
  pool.on('release', (_error, connection) => inUse.delete(connection))
  pool.on('connect', (connection) =>
    connection.on('error', () => setTimeout(() => inUse.has(connection) && connection.release(true), 100)),
  )
  io.adapter(createAdapter(pool, { errorHandler: (error) => console.error('A signal was lost:', error.message) }))
  return pool
}
