/*
 * Creates learners in bulk, from a batch that gives a number of learners for each class.
 * Everything is checked and prepared in memory first: accounts, role links and profiles, joined by
 * uids drawn here. One transaction then locks the definitions, removes unused learners and inserts
 * the three lists, so a failure leaves the earlier state.
 */
import { BadRequest, Forbidden } from '@feathersjs/errors'
import { Type } from '@feathersjs/typebox'
import { FirstLearners } from '@records/school/first-learners'
import type { Call } from '../access/caller'
import { newPasscode } from '../access/secrets/pass-codes'
import { answerColumns } from '../access/secrets/security-answers'
import type { SiteServer } from '../access/site-server'
import { checkValue, insertRecords } from '../database/records'
import { tables } from '../database/tables'
import { roleUid } from '../school/first-roles'
import { classesOf, lockDefinitions, readDefinitions } from '../school/stored-definitions'
import { newAccount, newProfile } from './create-person'
import { removeUnused } from './unused-learners'

const Batch = Type.Array(FirstLearners)

/**
 * Fills new divisions with learners who sign in by pass code: thousands at once, or none. Those of an earlier try go, with
 * the classes that it had made or, where only its answer got lost, from the same ones.
 */
export const defaultSchoolSetupStudent = ({ database }: SiteServer) => ({
  async create(batch: FirstLearners[], { site_uuid }: Call) {
    checkValue(Batch, batch, 'divisions')
    if (batch.some(({ siteUid }) => siteUid !== site_uuid)) throw new Forbidden('This belongs to another school')
    const classes = classesOf(await readDefinitions(database, site_uuid))
    const unfilled = new Set(classes)
    // Deleting answers false for an unknown class and for one named twice. With classes A, B and
    // C, a batch of A and B passes and leaves C in `unfilled`, while A and A is refused.
    if (!batch.every(({ classId }) => unfilled.delete(classId))) {
      throw new BadRequest('Each entry names another class of the school')
    }

    const answers = await answerColumns([])
    // A `totalStudent` of 3 gives three learners with the last names 1, 2 and 3; a missing number
    // gives none.
    const learners = batch.flatMap(({ studentId, totalStudent, classId }) =>
      Array.from({ length: totalStudent ?? 0 }, (_, place) => ({
        uid: crypto.randomUUID(),
        name: { firstname: studentId, middlename: '', lastname: String(place + 1) },
        belongs_to: classId,
      })),
    )
    const own = { site_uuid, is_synced: false }
    const role_id = roleUid(site_uuid, 'learner')
    const accounts = learners.map(({ uid }) => ({ ...own, ...newAccount, ...answers, uid, passcode: newPasscode() }))
    const links = learners.map(({ uid }) => ({ ...own, user_id: uid, role_id }))
    // The uid is taken out of the profile and goes in as `user_uid`, the link to the account.
    const profiles = learners.map(({ uid, ...profile }) => ({ ...own, ...newProfile, ...profile, user_uid: uid }))
    await database.transaction(async () => {
      await lockDefinitions(database, site_uuid)
      // Removal comes before the inserts, so the new learners, who are unused as well, are not
      // there yet to be swept away.
      await removeUnused(database, site_uuid, [...unfilled])
      await insertRecords(database, tables.users, accounts)
      await insertRecords(database, tables.user_roles, links)
      await insertRecords(database, tables.user_profile, profiles)
    })
    return { total: learners.length }
  },
})
