import { BadRequest, Forbidden } from '@feathersjs/errors'
import { Type } from '@feathersjs/typebox'
import { classIds } from '@records/school/class-hierarchy'
import { FirstLearners } from '@records/school/first-learners'
import type { Call } from '../access/caller'
import { answerColumns } from '../access/secrets/security-answers'
import type { SiteServer } from '../access/site-server'
import { checkValue } from '../database/records'
import { json, sql } from '../database/sql'
import { readDefinitions } from '../school/definitions'
import { roleUid } from '../school/fresh-site'
import { newPasscode } from './create-person'
import { removeUnused } from './unused-learners'

const Batch = Type.Array(FirstLearners)

/**
 * Fills new divisions with learners who sign in by pass code. One statement: thousands are made at once, or none. Those
 * of an earlier try go with the classes that it had made.
 */
export const defaultSchoolSetupStudent = ({ database }: SiteServer) => ({
  async create(batch: FirstLearners[], { site_uuid }: Call) {
    checkValue(Batch, batch, 'divisions')
    if (batch.some(({ siteUid }) => siteUid !== site_uuid)) throw new Forbidden('This belongs to another school')
    const { class_hierarchy } = await readDefinitions(database, site_uuid)
    const classes = classIds(class_hierarchy?.children ?? [])
    const unfilled = new Set(classes)
    if (!batch.every(({ classId }) => unfilled.delete(classId))) {
      throw new BadRequest('Each entry names another class of the school')
    }

    const learners = batch.flatMap(({ studentId, totalStudent, classId }) =>
      Array.from({ length: totalStudent ?? 0 }, (_, place) => ({
        uid: crypto.randomUUID(),
        passcode: newPasscode(),
        name: { firstname: studentId, middlename: '', lastname: String(place + 1) },
        belongs_to: classId,
      })),
    )
    const { password_recovery, recovery_answers } = await answerColumns([])
    await database.transaction(async () => {
      await removeUnused(database, site_uuid, classes)
      await database.rows(sql`
      WITH learners AS (
        SELECT * FROM jsonb_to_recordset(${json(learners)}) AS (uid text, passcode text, name jsonb, belongs_to text)
      ), accounts AS (
        INSERT INTO users (site_uuid, is_synced, uid, passcode, password_recovery, recovery_answers,
          status, loggedin, activity_status, session_round)
        SELECT ${site_uuid}, false, uid, passcode, ${json(password_recovery)}, ${json(recovery_answers)},
          true, false, '', 0
        FROM learners
      ), links AS (
        INSERT INTO user_roles (site_uuid, is_synced, user_id, role_id)
        SELECT ${site_uuid}, false, uid, ${roleUid(site_uuid, 'learner')} FROM learners
      )
      INSERT INTO user_profile (site_uuid, is_synced, user_uid, name, belongs_to, roll_no)
      SELECT ${site_uuid}, false, uid, name, belongs_to, 0 FROM learners`)
    })
    return { total: learners.length }
  },
})
