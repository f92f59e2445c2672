import { Forbidden } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { fixedRoleUids } from '@records/people/built-in-roles'
import { type Call, isFamily } from '../access/caller'
import { keptFor } from '../access/kept-for'
import type { Values } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { changingList } from './changing-list'

/** Every open dashboard asks every second: for so many milliseconds all of a school get the same answer. */
const FRESH_FOR = 400
/** As long as nobody comes or goes, so many may pass before names and hands are read again. */
const SAME_PEOPLE_FOR = 3_000
/** Then nobody looks at a school any more, and it is forgotten. */
const UNASKED_FOR = 60_000

interface OnlinePerson {
  /** The account's: lists are in this order. */
  id: number
  uid: string
  nm: string
  roleTypeId: string
  belongs_to: string
  activity_status?: 'active' | 'idle'
}
type Row = OnlinePerson & { hand_raised: boolean | null }

/** Who of the school is signed in just now, and who has raised a hand. A learner is told only of the trainers. */
export const whoIsOnline = ({ database, presence }: SiteServer) => {
  const schools = new Map<string, ReturnType<typeof watch>>()

  function schoolOf(site_uuid: string) {
    const school = schools.get(site_uuid) ?? watch(site_uuid)
    schools.set(site_uuid, school)
    school.unasked.refresh()
    return school
  }

  function watch(site_uuid: string) {
    const everybody = changingList<OnlinePerson>()
    const trainers = changingList<OnlinePerson>()
    const records = keptFor<Promise<Row[]>>(SAME_PEOPLE_FOR)
    const looks = keptFor<ReturnType<typeof look>>(FRESH_FOR)

    const findPeople = (uids: string[]) =>
      database.rows<Row>(sql`
        SELECT users.id, users.uid, concat_ws(' ', name ->> 'firstname', name ->> 'lastname') AS nm,
          role_id AS "roleTypeId", belongs_to, hand_raised
        FROM users JOIN user_profile ON user_uid = users.uid JOIN user_roles ON user_id = users.uid
        WHERE users.uid = ANY(${uids}) AND users.site_uuid = ${site_uuid}
        ORDER BY users.id`)

    async function look() {
      const online = await presence.find(site_uuid)
      const uids = [...online.keys()].sort()
      const rows = await records.answer(() => findPeople(uids), String(uids))
      const people = rows.map(({ hand_raised: _hand, ...one }) => ({ ...one, activity_status: online.get(one.uid) }))
      everybody.update(people)
      trainers.update(people.filter(({ roleTypeId }) => roleTypeId === fixedRoleUids.Trainer))
      return {
        everybody,
        trainers,
        hands: rows.flatMap(({ uid, nm, hand_raised }) => (hand_raised ? { uid, nm } : [])),
      }
    }

    return {
      look: () => looks.answer(look),
      forget() {
        records.forget()
        looks.forget()
      },
      unasked: setTimeout(() => schools.delete(site_uuid), UNASKED_FOR).unref(),
    }
  }

  return {
    /**
     * The plain list. Whoever says which stamp is `known` gets the new stamp, and the list only if it is another: all of
     * it, or `onlyChanges`.
     */
    async find({ caller, site_uuid, query: { known, onlyChanges } }: Call) {
      const { everybody, trainers } = await schoolOf(site_uuid).look()
      const list = caller.kind === 'learner' ? trainers : everybody
      return known === undefined ? list.all() : list.since(known, Boolean(onlyChanges))
    },

    /** Whatever the id: the raised hands. Learners and parents see and move their own. */
    async get(_id: unknown, { caller, site_uuid }: Call) {
      const { hands } = await schoolOf(site_uuid).look()
      return isFamily(caller) ? hands.filter(({ uid }) => uid === caller.uid) : hands
    },

    async patch(_id: NullableId, _changes: Values, { query: { uid, status }, caller, site_uuid }: Call) {
      if (isFamily(caller) && uid !== caller.uid) throw new Forbidden('Everybody raises the own hand')
      await database.rows(sql`
        UPDATE users SET hand_raised = ${String(status) === 'true'} WHERE uid = ${uid} AND site_uuid = ${site_uuid}`)
      schools.get(site_uuid)?.forget()
      return {}
    },
  }
}
