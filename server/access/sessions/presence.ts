import type { Database } from '../../database/connection'
import type { Settings } from '../../settings'
import type { Connection, SignIn } from '../caller'
import { type OnlineUids, otherProcesses } from './other-processes'

const IDLE_AFTER = 5 * 60_000

export type Presence = ReturnType<typeof watchPresence>

/** Knows who is signed in just now, school by school: one school's coming and going concerns no other. */
export function watchPresence(database: Database, { databaseUrl }: Pick<Settings, 'databaseUrl'>) {
  const connections = new Set<Connection>()
  /** Those on which somebody is signed in. */
  const schools = new Map<string, Set<Connection>>()
  const others = databaseUrl ? otherProcesses(database, here) : undefined

  function here(site_uuid: string): OnlineUids {
    const online: OnlineUids = { active: [], idle: [] }
    for (const { session, activeAt } of schools.get(site_uuid) ?? []) {
      if (session) online[Date.now() - activeAt < IDLE_AFTER ? 'active' : 'idle'].push(session.uid)
    }
    return online
  }

  function enter(connection: Connection, { site_uuid }: SignIn) {
    schools.set(site_uuid, (schools.get(site_uuid) ?? new Set()).add(connection))
    others?.tellOf(site_uuid)
  }

  function leave(connection: Connection) {
    const { site_uuid = '' } = connection.session ?? {}
    const school = schools.get(site_uuid)
    if (!school?.delete(connection)) return
    if (!school.size) schools.delete(site_uuid)
    others?.tellOf(site_uuid)
  }

  /** Whoever is on the connection from now on; nobody, where there is no session. */
  function change(connection: Connection, session?: SignIn) {
    leave(connection)
    connection.session = session
    // The line may have gone while a password was checked.
    if (session && connections.has(connection)) enter(connection, session)
  }

  return {
    add: (connection: Connection) => connections.add(connection),
    /** What came over it before goes on under its session. */
    remove(connection: Connection) {
      connections.delete(connection)
      leave(connection)
    },
    signIn: (connection: Connection, session: SignIn) => change(connection, session),
    signOut: (connection: Connection) => change(connection),

    /** "active" or "idle" by the uid of everybody who is online in a school. */
    async find(site_uuid: string): Promise<Map<string, keyof OnlineUids>> {
      const everywhere = [here(site_uuid), ...((await others?.find(site_uuid)) ?? [])]
      const all = (status: keyof OnlineUids) =>
        everywhere.flatMap((online) => online[status].map((uid) => [uid, status] as const))
      return new Map([...all('idle'), ...all('active')])
    },

    stop: () => others?.stop(),
  }
}
