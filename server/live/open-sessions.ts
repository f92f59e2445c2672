import type { Invitation, SessionDescriptor } from '@records/live-session'
import type { Caller } from '../access/caller'
import type { Database } from '../database/connection'
import { json, type Sql, sql } from '../database/sql'

/** A process vouches so often for the sessions of its teachers; those of a process that has died run out. */
export const VOUCH_EVERY = 5_000
const isAlive = sql`vouched_at > now() - interval '20 seconds'`

/** The live sessions that are open, in the database, where all processes find them. */
export function openSessions(database: Database) {
  const find = ({ site_uuid }: Caller, where: Sql = sql`true`) =>
    database.rows<Invitation>(sql`
      SELECT id, name, session FROM live_sessions WHERE site_uuid = ${site_uuid} AND ${isAlive} AND ${where}`)
  const invites = (uids: string[]) => sql`session -> 'usersInvited' ?| ${uids}::text[]`

  return {
    all: (caller: Caller) => find(caller),
    named: async (caller: Caller, name: string) => (await find(caller, sql`name = ${name}`))[0],
    inviting: async (caller: Caller) => (await find(caller, invites([caller.uid])))[0],

    add: (caller: Caller, { id, name, session }: Invitation) =>
      database.transaction(async () => {
        // Two teachers may press Create at the same moment.
        await database.rows(sql`SELECT pg_advisory_xact_lock(hashtext('live sessions'), hashtext(${caller.site_uuid}))`)
        await database.rows(sql`DELETE FROM live_sessions WHERE NOT ${isAlive}`)
        if ((await find(caller, invites(session.usersInvited))).length) return 'learners taken'
        const added = await database.rows(sql`
          INSERT INTO live_sessions VALUES (${id}, ${caller.site_uuid}, ${name}, ${json(session)})
          ON CONFLICT DO NOTHING RETURNING id`)
        return added.length ? 'opened' : 'name taken'
      }),

    uninvite: (id: string, uid: string) =>
      database.rows(sql`
        UPDATE live_sessions SET session = jsonb_set(session, '{usersInvited}', (session -> 'usersInvited') - ${uid}::text)
        WHERE id = ${id}`),

    /** Answers who was invited. */
    async remove(id: string): Promise<string[]> {
      const removed = await database.rows<{ session: SessionDescriptor }>(
        sql`DELETE FROM live_sessions WHERE id = ${id} RETURNING session`,
      )
      return removed.flatMap(({ session }) => session.usersInvited)
    },

    vouchFor: (ids: string[]) => database.rows(sql`UPDATE live_sessions SET vouched_at = now() WHERE id = ANY(${ids})`),
  }
}
