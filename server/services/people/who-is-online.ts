import { Forbidden } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import type { Call } from '../../access/caller'
import { sql } from '../../database/sql'
import type { SiteServer } from '../../site-server'
import type { Values } from '../record-service'

interface Person {
  uid: string
  nm: string
  roleTypeId: string
  belongs_to: string
  hand_raised: boolean | null
}

/** Who of the school is signed in just now, and who has raised a hand in the live class. */
export const whoIsOnline = ({ database, presence }: SiteServer) => {
  async function peopleOnline({ site_uuid }: Call) {
    const online = await presence.find()
    const people = await database.rows<Person>(sql`
      SELECT users.uid, concat_ws(' ', name ->> 'firstname', name ->> 'lastname') AS nm, role_id AS "roleTypeId",
        belongs_to, hand_raised
      FROM users JOIN user_profile ON user_uid = users.uid JOIN user_roles ON user_id = users.uid
      WHERE users.uid = ANY(${[...online.keys()]}) AND users.site_uuid = ${site_uuid}
      ORDER BY users.id`)
    return people.map((person) => ({ ...person, activity_status: online.get(person.uid) ?? 'idle' }))
  }

  return {
    async find(call: Call) {
      return (await peopleOnline(call)).map(({ hand_raised: _hand, ...person }) => person)
    },

    /** Whatever the id: the raised hands. */
    async get(_id: unknown, call: Call) {
      return (await peopleOnline(call)).flatMap(({ uid, nm, hand_raised }) => (hand_raised ? [{ uid, nm }] : []))
    },

    async patch(_id: NullableId, _changes: Values, { query: { uid, status }, caller, site_uuid }: Call) {
      if (caller.kind === 'learner' && uid !== caller.uid) throw new Forbidden('Everybody raises the own hand')
      await database.rows(sql`
        UPDATE users SET hand_raised = ${String(status) === 'true'} WHERE uid = ${uid} AND site_uuid = ${site_uuid}`)
      return {}
    },
  }
}
