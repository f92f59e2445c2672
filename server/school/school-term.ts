/*
 * Leads a school from one term to the next: the term is stopped, learners are promoted and placed,
 * roll numbers are allotted, and a new term is activated. Where the school stands is kept in its
 * definitions, where each learner stands in the status of the profile; termSteps and awaiting say
 * which statuses a step takes and gives. Every change runs in a transaction that first locks the
 * definitions, so that two calls for one school follow each other and the second sees what the
 * first did.
 */
import { BadRequest, Conflict, Forbidden, NotFound } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { Type } from '@feathersjs/typebox'
import type { Definitions } from '@records/school/fresh-school'
import {
  awaiting,
  isReadyForNewTerm,
  type NewTerm,
  type TermProgress,
  type TermStep,
  termSteps,
} from '@records/school/term-states'
import type { Call } from '../access/caller'
import { membersOf } from '../access/reach'
import type { SiteServer } from '../access/site-server'
import { sorted } from '../database/client-queries'
import { type Conditions, whereOf } from '../database/conditions'
import type { Database } from '../database/connection'
import { checkValue } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { classesOf, lockDefinitions, readDefinitions, storeDefinitions } from './stored-definitions'

const DAY = '\\d{4}-\\d\\d-\\d\\d'
/**
 * The name needs at least one character that is not a space. The start may be empty, the end may
 * not.
 */
const SentTerm = Type.Object({
  name: Type.String({ pattern: '\\S', maxLength: 20 }),
  start_date: Type.String({ pattern: `^(${DAY})?$` }),
  end_date: Type.String({ pattern: `^${DAY}$` }),
  activatesLearners: Type.Boolean(),
})

/** What the end of a term does to the whole school. Each step is done wholly or not at all, and may be repeated. */
export const schoolTerm = ({ database }: SiteServer) => ({
  find: async ({ site_uuid }: Call) => progressOf(database, site_uuid, await readDefinitions(database, site_uuid)),

  async patch(step: NullableId, _body: object, { site_uuid, caller }: Call) {
    if (step !== 'stop' && step !== 'roll-numbers') throw new NotFound('There is no such step')
    if (step === 'stop' && caller.role === 'Admin') {
      throw new Forbidden('The in-charge stops the term: an Admin cannot sign in until the next one begins')
    }
    const take = step === 'stop' ? stopTerm : allotRollNumbers
    // The definitions are read after the lock is held; read earlier, they could be out of date by
    // the time the step decides.
    await database.transaction(async () => take(database, site_uuid, await lockDefinitions(database, site_uuid)))
    return {}
  },

  async create(term: NewTerm, { site_uuid }: Call) {
    checkValue(SentTerm, term, 'term')
    // Dates written as year, month and day compare correctly as strings. An empty start sorts
    // before any date and so passes.
    if (term.end_date <= term.start_date) throw new BadRequest('A term ends after it begins')
    await database.transaction(async () =>
      activateTerm(database, site_uuid, await lockDefinitions(database, site_uuid), term),
    )
    return {}
  },
})

const where = (conditions: Conditions) => whereOf(tables.user_profile, conditions)
/**
 * Goes into each update of profiles here, so that the changed rows count as not yet synced and
 * bear a new time.
 */
const changed = sql`is_synced = false, "updatedAt" = now()`

const isLearnerOf = (site_uuid: string) =>
  sql`site_uuid = ${site_uuid} AND user_uid IN (${membersOf({ site_uuid }, 'learner')})`

/**
 * Leaves out profiles in a class that the school does not list, so that they neither hold up a new
 * term nor take a number.
 */
const isInClassOf = (school: Definitions) => where({ belongs_to: classesOf(school) })

async function progressOf(database: Database, site_uuid: string, school: Definitions): Promise<TermProgress> {
  // One pass over the learners gives all three counts. Learners whose user is switched off are
  // left out, and of those awaiting a number only the ones with roll number 0 count. The casts
  // make the counts plain integers instead of bigint, which drivers often return as text.
  const [counts] = await database.rows<Omit<TermProgress, 'isRunning'>>(sql`
    SELECT count(*) FILTER (WHERE ${where(awaiting('promote'))})::integer AS pending,
      count(*) FILTER (WHERE ${where(awaiting('place'))})::integer AS unplaced,
      count(*) FILTER (WHERE ${where({ ...awaiting('number'), roll_no: 0 })})::integer AS unnumbered
    FROM user_profile
    WHERE ${isLearnerOf(site_uuid)} AND ${isInClassOf(school)}
      AND user_uid IN (SELECT uid FROM users WHERE site_uuid = ${site_uuid} AND users.status)`)
  if (!counts) throw new Error('The learners were not counted')
  // A school without a status record counts as running, as it does in activateTerm.
  return { isRunning: school.status?.isSchoolReady ?? true, ...counts }
}

const ended = ({ academicTerm }: Definitions) => (academicTerm ?? []).map((term) => ({ ...term, active: false }))

/** From now on `shutOut` keeps out whoever does not prepare the next term. */
async function stopTerm(database: Database, site_uuid: string, school: Definitions) {
  if (!school.status) throw new NotFound('This school has no term')
  // A repeat ends here, before the update below; otherwise learners dealt with since the first
  // stop could be set back.
  if (!school.status.isSchoolReady) return
  await storeDefinitions(database, site_uuid, {
    status: { ...school.status, isSchoolReady: false },
    academicTerm: ended(school),
  })
  await database.rows(sql`
    UPDATE user_profile SET status = ${termSteps.stop.to}, ${changed}
    WHERE ${isLearnerOf(site_uuid)} AND ${where(awaiting('stop'))}`)
}

/**
 * A division in which somebody waits for a number is numbered as a whole, from 1 and by name. While the term is stopped,
 * whoever has come since waits too. Those who may still move come last, so that they leave no gap.
 */
async function allotRollNumbers(database: Database, site_uuid: string, school: Definitions) {
  const anyOf = (...steps: TermStep[]) => where({ $or: steps.flatMap((step) => awaiting(step).$or) })
  // Once the term runs, a learner without a status does not wait, so a newcomer sets off no
  // renumbering.
  const isNew = school.status?.isSchoolReady === false ? where({ $or: [{ status: null }, { status: '' }] }) : sql`FALSE`
  const byName = sorted(tables.user_profile, { name: 1 })
  // The inner query marks who waits, the middle one numbers each division, and the update touches
  // only divisions where somebody waits. Who has left is filtered out before numbering and takes
  // no place. IS TRUE matters because a comparison with a null status gives NULL, which Postgres
  // would sort after true, behind those who may still move.
  await database.rows(sql`
    UPDATE user_profile SET roll_no = place, ${changed},
      status = CASE WHEN waits THEN ${termSteps.number.to} ELSE user_profile.status END
    FROM (
      SELECT id, waits, bool_or(waits) OVER (PARTITION BY belongs_to) AS is_due,
        row_number() OVER (PARTITION BY belongs_to ORDER BY ${anyOf('promote', 'place')} IS TRUE, ${byName}) AS place
      FROM (SELECT *, (${anyOf('number')} OR ${isNew}) IS TRUE AS waits FROM user_profile) AS learners
      WHERE ${isLearnerOf(site_uuid)} AND ${isInClassOf(school)} AND ${anyOf('stop', 'promote')}
    ) AS numbered
    WHERE user_profile.id = numbered.id AND is_due`)
}

async function activateTerm(database: Database, site_uuid: string, school: Definitions, term: NewTerm) {
  const { name, start_date, end_date } = term
  if (school.status?.isSchoolReady !== false) {
    const last = school.academicTerm?.at(-1)
    // The answer to the first try got lost.
    if (last?.name === name && last.start_date === start_date && last.end_date === end_date) return
    throw new Conflict('Site-Term already active')
  }
  // Counted inside the transaction, after the lock, and not taken from what the client last saw.
  if (!isReadyForNewTerm(await progressOf(database, site_uuid, school))) {
    throw new Conflict('New term not ready for activation')
  }
  // The earlier terms are all set inactive in the same write, so that the new one is the only
  // active term.
  await storeDefinitions(database, site_uuid, {
    academicTerm: [...ended(school), { id: '', name, start_date, end_date, active: true }],
    status: { ...school.status, isSchoolReady: true },
  })
  if (!term.activatesLearners) return
  // Learners without a class are passed over and keep their status.
  await database.rows(sql`
    UPDATE user_profile SET status = ${termSteps.activate.to}, ${changed}
    WHERE site_uuid = ${site_uuid} AND belongs_to <> '' AND ${where(awaiting('activate'))}`)
}
