/*
 * Answers who of a school is online and whose hand is raised, and takes the raising and lowering
 * of hands. One look at presence and the database yields three lists, from which find and get pick
 * by the kind of caller. Looks are shared per school for a short time, and a changed hand discards
 * the school's look.
 */
import { Forbidden } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { fixedRoleUids } from '@records/built-in-roles'
import type { Call } from '../../access/caller'
import { sql } from '../../database/sql'
import type { SiteServer } from '../../site-server'
import type { Values } from '../record-service'

/** Every open dashboard asks every second: for so many milliseconds all of a school get the same answer. */
const FRESH_FOR = 500

interface Person {
  uid: string
  nm: string
  roleTypeId: string
  belongs_to: string
  hand_raised: boolean | null
}

/** Who of the school is signed in just now, and who has raised a hand. A learner is told only of the trainers. */
export const whoIsOnline = ({ database, presence }: SiteServer) => {
  async function lookAt(site_uuid: string) {
    const online = await presence.find()
    // Both joins are inner, so somebody without a profile or a role is not listed. The condition
    // on site_uuid keeps the list to one school, whoever presence reports.
    const people = await database.rows<Person>(sql`
      SELECT users.uid, concat_ws(' ', name ->> 'firstname', name ->> 'lastname') AS nm, role_id AS "roleTypeId",
        belongs_to, hand_raised
      FROM users JOIN user_profile ON user_uid = users.uid JOIN user_roles ON user_id = users.uid
      WHERE users.uid = ANY(${[...online.keys()]}) AND users.site_uuid = ${site_uuid}
      ORDER BY users.id`)
    // The hand stays out of these rows; it is told through get, where a learner sees just the own
    // one.
    const everybody = people.map(({ hand_raised: _hand, ...one }) => ({ ...one, activity_status: online.get(one.uid) }))
    return {
      everybody,
      trainers: everybody.filter(({ roleTypeId }) => roleTypeId === fixedRoleUids.Trainer),
      hands: people.flatMap(({ uid, nm, hand_raised }) => (hand_raised ? [{ uid, nm }] : [])),
    }
  }

  const looks = new Map<string, { look: ReturnType<typeof lookAt>; until: number }>()

  // Keeps the promise and not its result, so calls that arrive while the queries still run join
  // them instead of starting their own. A look begun at 1000 ms serves calls until 1500 ms.
  function recentLook(site_uuid: string) {
    const recent = looks.get(site_uuid)
    if (recent && performance.now() < recent.until) return recent.look
    const look = lookAt(site_uuid)
    looks.set(site_uuid, { look, until: performance.now() + FRESH_FOR })
    return look
  }

  return {
    async find({ caller, site_uuid }: Call) {
      const { everybody, trainers } = await recentLook(site_uuid)
      return caller.kind === 'learner' ? trainers : everybody
    },

    /** Whatever the id: the raised hands. */
    async get(_id: unknown, { caller, site_uuid }: Call) {
      const { hands } = await recentLook(site_uuid)
      return caller.kind === 'learner' ? hands.filter(({ uid }) => uid === caller.uid) : hands
    },

    async patch(_id: NullableId, _changes: Values, { query: { uid, status }, caller, site_uuid }: Call) {
      if (caller.kind === 'learner' && uid !== caller.uid) throw new Forbidden('Everybody raises the own hand')
      // The status may come as a boolean or as text: true and "true" raise the hand, anything else
      // lowers it.
      await database.rows(sql`
        UPDATE users SET hand_raised = ${String(status) === 'true'} WHERE uid = ${uid} AND site_uuid = ${site_uuid}`)
      // Without this, the next call could still get the old hands for up to half a second.
      looks.delete(site_uuid)
      return {}
    },
  }
}
