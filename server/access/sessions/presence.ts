import type { Database } from '../../database/connection'
import { json, sql } from '../../database/sql'
import type { Settings } from '../../settings'
import type { Connection } from '../caller'

const IDLE_AFTER = 5 * 60_000
/** Others hear of whoever comes or goes after the short time, and that this process lives after the long one. */
const LOOK_EVERY = 200
const TELL_OTHERS_EVERY = 5_000

export type Presence = ReturnType<typeof watchPresence>

/** Knows who is signed in just now. Several processes on one PostgreSQL tell each other. */
export function watchPresence(database: Database, { databaseUrl }: Pick<Settings, 'databaseUrl'>) {
  const connections = new Set<Connection>()
  const thisProcess = crypto.randomUUID()

  /** The latest action of everybody who is connected to this process. */
  const here = () =>
    [...connections].flatMap(({ session, activeAt }) => (session ? [{ uid: session.uid, activeAt }] : []))

  async function elsewhere() {
    const others = await database.rows<{ people: ReturnType<typeof here> }>(sql`
      SELECT people FROM online_people
      WHERE process <> ${thisProcess} AND told_at > now() - interval '15 seconds'`)
    return others.flatMap(({ people }) => people)
  }

  const tellOthers = () =>
    database.rows(sql`
      WITH ended AS (DELETE FROM online_people WHERE told_at < now() - interval '1 minute')
      INSERT INTO online_people VALUES (${thisProcess}, now(), ${json(here())})
      ON CONFLICT (process) DO UPDATE SET told_at = now(), people = excluded.people`)

  let told = { uids: '', at: 0 }
  let isTelling = false

  async function tellNews() {
    const uids = String(here().map(({ uid }) => uid))
    if (isTelling || (uids === told.uids && Date.now() - told.at < TELL_OTHERS_EVERY)) return
    told = { uids, at: Date.now() }
    isTelling = true
    await tellOthers().catch((error) => console.error('Who is online was not told:', error))
    isTelling = false
  }

  const timer = databaseUrl ? setInterval(tellNews, LOOK_EVERY) : undefined

  return {
    add: (connection: Connection) => connections.add(connection),
    remove: (connection: Connection) => connections.delete(connection),
    connectionsOf: (uid: string) => [...connections].filter(({ session }) => session?.uid === uid),

    /** "active" or "idle" by the uid of everybody who is online. */
    async find(): Promise<Map<string, 'active' | 'idle'>> {
      const people = databaseUrl ? [...here(), ...(await elsewhere())] : here()
      people.sort((one, other) => one.activeAt - other.activeAt)
      return new Map(people.map(({ uid, activeAt }) => [uid, Date.now() - activeAt < IDLE_AFTER ? 'active' : 'idle']))
    },

    stop: () => clearInterval(timer),
  }
}
