/*
 * Serves people's profiles on top of the generic record service, addressed by user_uid. A change
 * passes through the patch hook: allowedChanges refuses or drops what the caller may not alter,
 * asStored evens out the notation, withContacts settles the verified marks, and promotion may add
 * a status. Creating goes another way, because a person is more than a profile: checkNewPerson
 * tests role and user name, then createPerson gets the whole of it.
 */
import { BadRequest, Forbidden } from '@feathersjs/errors'
import type { SecurityQuestion } from '@records/user'
import type { ContactDetails, EmailContact, PhoneContact, UserProfile } from '@records/user-profile'
import { type Call, type Caller, isPermitted } from '../access/caller'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import type { SiteServer } from '../site-server'
import { createPerson, type NewPerson } from './create-person'
import { recordService, type Values } from './record-service'

export const userProfile = (site: SiteServer) => {
  const service = recordService<UserProfile>(site, tables.user_profile, {
    namedBy: 'user_uid',
    async patch(sent, stored, { caller }) {
      const allowed = await allowedChanges(site, sent, stored, caller)
      // The order of the spreads matters. A status from promotion lies over the changes, and
      // user_uid comes last so that a sent one cannot hand the profile to another person.
      // Promotion looks at the allowed changes, not the sent ones: a belongs_to that was dropped
      // moves nobody up.
      return { ...withContacts(asStored(allowed), stored), ...promotion(allowed, stored), user_uid: stored.user_uid }
    },
  })

  return {
    ...service,

    /** Makes a person with account and role; `user_uid` of the body is the role's. */
    async create({ user_uid: role, userName, password, password_recovery, ...profile }: Values, call: Call) {
      const { caller, site_uuid } = call
      await checkNewPerson(site, String(role), userName, caller)
      // The fields named here follow the spread and win over the same names in the body, so the
      // school is the one of the call. An empty user name or password becomes undefined and not
      // "".
      return createPerson(site.database, {
        ...(asStored(profile) as Partial<NewPerson>),
        site_uuid,
        role: String(role),
        username: userName ? String(userName) : undefined,
        password: password ? String(password) : undefined,
        password_recovery: password_recovery as SecurityQuestion[] | undefined,
      })
    },
  }
}

async function checkNewPerson({ database }: SiteServer, role: string, userName: unknown, caller: Caller) {
  // One query answers two questions: whether the role exists in the caller's school, and which
  // alias its user names end in.
  const [found] = await database.rows<{ title: string; alias: string | null }>(sql`
    SELECT title, (
      SELECT keydata #>> '{customer,licenceAlias}' FROM defs WHERE site_uuid = roles.site_uuid AND keyid = 'site_config'
    ) AS alias
    FROM roles WHERE uid = ${role} AND site_uuid = ${caller.site_uuid}`)
  if (!found) throw new BadRequest('There is no such role')
  // The title comes from the database, since the caller sends no more than the uid of the role.
  if (['Admin', 'Incharge'].includes(found.title) && caller.role !== 'Admin') {
    throw new Forbidden(`Only an Admin adds a person with the role ${found.title}`)
  }
  if (userName && !String(userName).toLowerCase().endsWith(`@${found.alias?.toLowerCase()}`)) {
    throw new BadRequest(`A user name of this school ends in @${found.alias?.toLowerCase()}`)
  }
}

/** Forms and CSV files write the same thing in several ways. */
function asStored({ site_uuid: _site, ...sent }: Values): Values {
  // The signature has already taken site_uuid out, so a body cannot move a profile to another
  // school. Below, a field is evened out where it was sent and not added where it was not, because
  // a patch must leave the rest of the profile alone.
  const profile = { ...sent }
  if (typeof sent.gender === 'string') profile.gender = capitalised(sent.gender)
  // "12" becomes 12; an empty or null number becomes 0.
  if ('roll_no' in sent) profile.roll_no = Number(sent.roll_no || 0)
  if ('belongs_to' in sent) profile.belongs_to = sent.belongs_to ?? ''
  if (Array.isArray(sent.class_assigned) && !sent.class_assigned.length) profile.class_assigned = null
  return profile
}

/**
 * "FEMALE" and "female" both become "Female".
 */
const capitalised = (word: string) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase()

/** Only the school changes these. The own profile sends them along all the same. */
const keptBySchool = [
  'belongs_to',
  'class_assigned',
  'status',
  'roll_no',
  'gr_no',
  'joining_date',
  'leaving_date',
  'birthday',
]

/**
 * Three cases, in this order: a manager changes anything, permitted staff place a learner with
 * three fields, and people change their own profile except for the closed fields. In the last two
 * cases, fields that are not allowed are dropped without an error.
 */
async function allowedChanges(site: SiteServer, sent: Values, stored: UserProfile, caller: Caller): Promise<Values> {
  if (caller.kind === 'manager') return sent
  if (stored.user_uid !== caller.uid) {
    if (caller.kind !== 'staff' || !(await isPermitted(site.database, caller, 'manageUser'))) {
      throw new Forbidden('This profile belongs to somebody else')
    }
    if (!(await isLearner(site, stored.user_uid))) throw new Forbidden('Staff place learners only')
    return pick(sent, ['belongs_to', 'status', 'roll_no'])
  }
  // Trainers may state their own qualification and designation; for other callers these two are
  // closed as well.
  const closed = [...keptBySchool, ...(caller.kind === 'trainer' ? [] : ['qualification', 'designation'])]
  const open = pick(
    sent,
    Object.keys(sent).filter((name) => !closed.includes(name)),
  )
  if (open.care_of) {
    // Who is whose child is not for the family to say.
    const { parents, childs } = stored.care_of ?? {}
    // The stored values come last and replace whatever was sent. If nothing is stored, both become
    // undefined, which still overrides the sent ones.
    open.care_of = { ...open.care_of, parents, childs }
  }
  return open
}

/**
 * A name that the values lack is not added, so a partial change stays partial.
 */
const pick = (values: Values, names: string[]): Values =>
  Object.fromEntries(Object.entries(values).filter(([name]) => names.includes(name)))

async function isLearner({ database }: SiteServer, uid: string) {
  // PostgreSQL allows a SELECT without columns; the number of rows is all that is needed here.
  const found = await database.rows(sql`
    SELECT FROM user_roles JOIN roles ON roles.uid = role_id AND roles.site_uuid = user_roles.site_uuid
    WHERE user_id = ${uid} AND title = 'learner'`)
  return found.length > 0
}

/** Once a stopped term is over, a new class means that the learner has moved up or stays down. */
function promotion(sent: Values, { status, belongs_to }: UserProfile): Partial<UserProfile> {
  // A status that was sent counts as a decision and is left alone, and so is a learner whose
  // stored status is not pending.
  if (status !== 'pending' || sent.status !== undefined) return {}
  if (typeof sent.belongs_to !== 'string' || sent.belongs_to === belongs_to) return {}
  // What stands before the last underscore is the standard. From "5_A" to "5_B" it stays "5",
  // which gives "detain"; from "5_A" to "6_A" it changes, which gives "done".
  const standard = (division: string) => division.slice(0, division.lastIndexOf('_'))
  return { status: standard(sent.belongs_to) === standard(belongs_to) ? 'detain' : 'done' }
}

/** Nobody declares an address verified, and a changed one is not. A notification flag that is not sent stays. */
function withContacts(sent: Values, stored: UserProfile): Values {
  const details = sent.contact_details as ContactDetails | null | undefined
  if (!details?.cdetails) return sent
  const before = stored.contact_details?.cdetails ?? {}
  // With ?? a flag that is sent as false counts, and the stored one steps in for null or undefined
  // alone.
  const email_notification_flag = details.cdetails.email_notification_flag ?? before.email_notification_flag
  const cdetails = {
    ...details.cdetails,
    ...(email_notification_flag !== undefined && { email_notification_flag }),
    email: details.cdetails.email?.map((row) => verifiedAs(row, before.email, 'email_address', 'email_verified')),
    phone: details.cdetails.phone?.map((row) => verifiedAs(row, before.phone, 'phone_number', 'phone_verified')),
  }
  return { ...sent, contact_details: { cdetails } }
}

function verifiedAs<Contact extends EmailContact | PhoneContact>(
  row: string | Contact,
  before: (string | Contact)[] = [],
  address: keyof Contact,
  verified: keyof Contact,
): string | Contact {
  if (typeof row === 'string') return row
  // Both the uuid and the address must match. A row that keeps its uuid but gets a new number
  // finds no match and loses its mark.
  const same = before.find(
    (other) => typeof other === 'object' && other.uuid === row.uuid && other[address] === row[address],
  )
  // The mark is written last, so one that the caller sends is overwritten by what the database
  // knows.
  return { ...row, [verified]: typeof same === 'object' && same[verified] === true }
}
