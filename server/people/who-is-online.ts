import { createHash } from 'node:crypto'
import { Forbidden } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { fixedRoleUids } from '@records/people/built-in-roles'
import { type Call, isFamily } from '../access/caller'
import type { Values } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'

/** Every open dashboard asks every second: for so many milliseconds all of a school get the same answer. */
const FRESH_FOR = 400
/** As long as nobody comes or goes, so many may pass before names and hands are read again. */
const SAME_PEOPLE_FOR = 3_000

interface Person {
  uid: string
  nm: string
  roleTypeId: string
  belongs_to: string
  hand_raised: boolean | null
}

/** Keeps one answer for each school, for a time and as long as it is about the same. */
function keptAnswers<Answer>(milliseconds: number) {
  const kept = new Map<string, { answer: Answer; about: string; until: number }>()
  return {
    of(school: string, ask: () => Answer, about = ''): Answer {
      const last = kept.get(school)
      if (last?.about === about && performance.now() < last.until) return last.answer
      const answer = ask()
      kept.set(school, { answer, about, until: performance.now() + milliseconds })
      return answer
    },
    forget: (school: string) => kept.delete(school),
  }
}

const stamped = <One>(people: One[]) => ({
  people,
  stamp: createHash('sha1').update(JSON.stringify(people)).digest('base64'),
})

/** Who of the school is signed in just now, and who has raised a hand. A learner is told only of the trainers. */
export const whoIsOnline = ({ database, presence }: SiteServer) => {
  const records = keptAnswers<Promise<Person[]>>(SAME_PEOPLE_FOR)
  const looks = keptAnswers<ReturnType<typeof lookAt>>(FRESH_FOR)

  const findPeople = (site_uuid: string, uids: string[]) =>
    database.rows<Person>(sql`
      SELECT users.uid, concat_ws(' ', name ->> 'firstname', name ->> 'lastname') AS nm, role_id AS "roleTypeId",
        belongs_to, hand_raised
      FROM users JOIN user_profile ON user_uid = users.uid JOIN user_roles ON user_id = users.uid
      WHERE users.uid = ANY(${uids}) AND users.site_uuid = ${site_uuid}
      ORDER BY users.id`)

  async function lookAt(site_uuid: string) {
    const online = await presence.find()
    const uids = [...online.keys()].sort()
    const people = await records.of(site_uuid, () => findPeople(site_uuid, uids), String(uids))
    const everybody = people.map(({ hand_raised: _hand, ...one }) => ({ ...one, activity_status: online.get(one.uid) }))
    return {
      everybody: stamped(everybody),
      trainers: stamped(everybody.filter(({ roleTypeId }) => roleTypeId === fixedRoleUids.Trainer)),
      hands: people.flatMap(({ uid, nm, hand_raised }) => (hand_raised ? [{ uid, nm }] : [])),
    }
  }

  const recentLook = (site_uuid: string) => looks.of(site_uuid, () => lookAt(site_uuid))

  return {
    /** The plain list. Whoever says which stamp is `known` gets the new stamp, and the list only if it is another. */
    async find({ caller, site_uuid, query: { known } }: Call) {
      const { everybody, trainers } = await recentLook(site_uuid)
      const { people, stamp } = caller.kind === 'learner' ? trainers : everybody
      if (known === undefined) return people
      return known === stamp ? { stamp } : { stamp, people }
    },

    /** Whatever the id: the raised hands. Learners and parents see and move their own. */
    async get(_id: unknown, { caller, site_uuid }: Call) {
      const { hands } = await recentLook(site_uuid)
      return isFamily(caller) ? hands.filter(({ uid }) => uid === caller.uid) : hands
    },

    async patch(_id: NullableId, _changes: Values, { query: { uid, status }, caller, site_uuid }: Call) {
      if (isFamily(caller) && uid !== caller.uid) throw new Forbidden('Everybody raises the own hand')
      await database.rows(sql`
        UPDATE users SET hand_raised = ${String(status) === 'true'} WHERE uid = ${uid} AND site_uuid = ${site_uuid}`)
      records.forget(site_uuid)
      looks.forget(site_uuid)
      return {}
    },
  }
}
