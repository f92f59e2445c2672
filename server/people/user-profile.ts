/*
 * Serves the profiles of people, and makes whole persons from the same form. A change passes
 * through three steps: what this caller may change, whether a new class exists, and how the values
 * are written in the database. Contacts are merged with the proofs from entered codes, and a move
 * to another class may change the learner's status. Creating runs the same checks on the class and
 * the same rewriting, but first looks whether an earlier sending of the form has already made the
 * person.
 */
import { BadRequest, Forbidden } from '@feathersjs/errors'
import { statusAfterMove } from '@records/school/term-states'
import type { SecurityQuestion } from '@records/people/user'
import type { UserProfile } from '@records/people/user-profile'
import { type Call, type Caller, isPermitted } from '../access/caller'
import { inSchool, isLearner, viewFor } from '../access/reach'
import { recordService, type Values, withoutServerColumns } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { isUuid } from '../access/well-formed'
import { answerQuery } from '../database/client-queries'
import { whereOf } from '../database/conditions'
import { isDuplicate } from '../database/records'
import { allOf, type Sql, sql } from '../database/sql'
import { tables } from '../database/tables'
import { classesOf, readDefinitions } from '../school/stored-definitions'
import { checkUserName } from '../school/user-names'
import { protectAdmins } from './admin-accounts'
import { withContacts } from './contacts'
import { createPerson, type NewPerson } from './create-person'
import { findProofs } from './verification'

export const userProfile = (site: SiteServer) => {
  const service = recordService<UserProfile>(site, tables.user_profile, {
    namedBy: 'user_uid',
    async patch(sent, stored, { caller }) {
      const allowed = await allowedChanges(site, sent, stored, caller)
      // A patch without a class gets here as well, since undefined differs from the stored value;
      // demandClass lets an empty one pass.
      if (allowed.belongs_to !== stored.belongs_to) await demandClass(site, allowed.belongs_to, caller)
      // Proofs matter just for contact details, so other changes save the query.
      const proofs = allowed.contact_details ? await findProofs(site.database, stored.user_uid) : []
      // The order counts: the status from a move is laid over the sent values, and the stored uid
      // comes last, so that no patch hands a profile to another account.
      return {
        ...withContacts(asStored(allowed), stored, proofs),
        ...promotion(allowed, stored),
        user_uid: stored.user_uid,
      }
    },
  })

  return {
    ...service,

    /**
     * Also those who have a `role`, by its title, and those who may sign in (`active`) or may not: lists of everybody's
     * uid need not travel for that.
     */
    async find(call: Call) {
      // These two are no columns of the profile, so they are taken out before the rest of the
      // query is answered.
      const { role, active, ...query } = call.query
      if (role === undefined && active === undefined) return service.find(call)
      return answerQuery(site.database, tables.user_profile, query, peopleWho({ role, active }, call.caller))
    },

    /** Makes a person with account and role; `user_uid` of the body is the role's, and `uid` the new account's. */
    async create({ uid, user_uid: role, userName, password, password_recovery, ...profile }: Values, call: Call) {
      const { caller, site_uuid } = call
      await checkNewPerson(site, String(role), userName, caller)
      if (uid !== undefined && !isUuid(uid)) throw new BadRequest('The uid of an account is a UUID')
      /** The form is sent again when the answer to its first Save got lost, or is still on its way. */
      const changeMade = async () => {
        const [made] = await site.database.rows<UserProfile>(sql`
          SELECT id FROM ${inSchool(caller, tables.user_profile)} WHERE user_uid = ${uid}`)
        return made && service.patch(made.id, profile, call)
      }
      // Catches a form that comes again after the first one was finished. It stands before the
      // class check, which is for new people.
      const made = await changeMade()
      if (made) return made
      await demandClass(site, profile.belongs_to, caller)
      const creation = createPerson(site.database, {
        ...(withContacts(asStored(withoutServerColumns(tables.user_profile, profile))) as Partial<NewPerson>),
        site_uuid,
        uid: uid as string | undefined,
        role: String(role),
        username: userName ? String(userName) : undefined,
        password: password ? String(password) : undefined,
        password_recovery: password_recovery as SecurityQuestion[] | undefined,
      })
      // Two sendings can overlap: both find nobody above, and the second insert then fails as a
      // duplicate. By now the profile of the first can be found and is patched instead. A
      // duplicate of another kind, where no profile has this uid, is thrown on.
      return creation.catch(async (error) => {
        const made = isDuplicate(error) && (await changeMade())
        if (made) return made
        throw error
      })
    },
  }
}

/**
 * Builds the source that the query runs on in place of the table. When both filters are given, a
 * person has to meet both.
 */
function peopleWho({ role, active }: Values, caller: Caller): Sql {
  const conditions = []
  if (role !== undefined) {
    // Titles are compared without regard to case, so "learner" finds "Learner", and just among the
    // roles of the caller's school.
    conditions.push(sql`user_uid IN (
      SELECT user_id FROM ${viewFor(caller, tables.user_roles)}
      WHERE role_id IN (SELECT uid FROM ${inSchool(caller, tables.roles)} WHERE lower(title) = lower(${String(role)})))`)
  }
  if (active !== undefined) {
    conditions.push(sql`user_uid IN (
      SELECT uid FROM ${viewFor(caller, tables.users)} WHERE ${whereOf(tables.users, { status: active })})`)
  }
  // The subquery carries the table's own name, so that conditions written for user_profile still
  // fit.
  return sql`(SELECT * FROM ${viewFor(caller, tables.user_profile)} WHERE ${allOf(conditions)}) AS user_profile`
}

async function checkNewPerson({ database }: SiteServer, role: string, userName: unknown, caller: Caller) {
  // The role is looked up within the caller's school, so a uid from another school counts as
  // unknown.
  const [found] = await database.rows<{ title: string }>(sql`
    SELECT title FROM roles WHERE uid = ${role} AND site_uuid = ${caller.site_uuid}`)
  if (!found) throw new BadRequest('There is no such role')
  if (['Admin', 'Incharge'].includes(found.title) && caller.role !== 'Admin') {
    throw new Forbidden(`Only an Admin adds a person with the role ${found.title}`)
  }
  if (userName) await checkUserName(database, caller.site_uuid, String(userName))
}

/** A form may still offer a class that somebody has removed meanwhile. Whoever was left in one stays there. */
async function demandClass({ database }: SiteServer, belongs_to: unknown, { site_uuid }: Caller) {
  // No class at all is allowed, as for people who belong to none.
  if (!belongs_to) return
  if (classesOf(await readDefinitions(database, site_uuid)).includes(String(belongs_to))) return
  throw new BadRequest('The school no longer has this class')
}

/** Forms and CSV files write the same thing in several ways. */
function asStored(sent: Values): Values {
  // Rewrites just the fields that were sent, since spreading false adds nothing. "FEMALE" becomes
  // "Female", a roll number "12" becomes 12 and an empty one 0, a class of null becomes an empty
  // string, and an empty list of assigned classes becomes null.
  const { gender, roll_no, belongs_to, class_assigned } = sent
  return {
    ...sent,
    ...(typeof gender === 'string' && { gender: capitalised(gender) }),
    ...(roll_no !== undefined && { roll_no: Number(roll_no || 0) }),
    ...(belongs_to === null && { belongs_to: '' }),
    ...(Array.isArray(class_assigned) && !class_assigned.length && { class_assigned: null }),
  }
}

const capitalised = (word: string) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase()

async function allowedChanges(site: SiteServer, sent: Values, stored: UserProfile, caller: Caller): Promise<Values> {
  // Managers come first, so their own profile is not cut down by ownChanges either.
  if (caller.kind === 'manager') {
    await protectAdmins(site.database, caller, [stored.user_uid])
    return sent
  }
  if (stored.user_uid === caller.uid) return ownChanges(sent, stored, caller)
  // Whoever gets here wants to change somebody else's profile: that takes a staff member with the
  // right to manage users, and the profile has to be a learner's.
  if (caller.kind !== 'staff' || !(await isPermitted(site.database, caller, 'manageUser'))) {
    throw new Forbidden('This profile belongs to somebody else')
  }
  if (!(await isLearner(site.database, caller, stored.user_uid))) throw new Forbidden('Staff place learners only')
  // Other fields are dropped without an error, so a full form from staff still saves these three.
  const { belongs_to, status, roll_no } = sent
  return { belongs_to, status, roll_no }
}

/** What only the school changes keeps its value: the own profile sends it along all the same. */
function ownChanges(sent: Values, stored: UserProfile, { kind }: Caller): Values {
  const { name, gender, reason_of_leave, avatar, address, contact_details } = sent
  // Trainers may change these two themselves; for others the stored values are written back.
  const { designation, qualification } = kind === 'trainer' ? sent : stored
  // Who is whose child is not for the family to say.
  const { parents, childs } = stored.care_of ?? {}
  // The stored links are spread last and win: a learner who sends other parents saves the rest of
  // care_of, but not those.
  const care_of = sent.care_of ? { ...sent.care_of, parents, childs } : undefined
  return { name, gender, reason_of_leave, avatar, address, contact_details, designation, qualification, care_of }
}

function promotion(sent: Values, { status, belongs_to }: UserProfile): Partial<UserProfile> {
  // A status that was sent outright wins over the one that would follow from the move.
  if (sent.status !== undefined || typeof sent.belongs_to !== 'string') return {}
  return { status: statusAfterMove(status, belongs_to, sent.belongs_to) }
}
