/*
 * Loads a person with the class hierarchy and the names of linked persons, and turns them into
 * labelled lines for a page. `loadPerson` does all the fetching; the other exported functions only
 * compute from its result. Their `isOwn` flag chooses between the wording for the person and that
 * for the office, and the role decides which lines appear.
 */
import { classLabels, standardAndDivision, wayTo } from '@records/school/class-hierarchy'
import type { ClassNode } from '@records/school/def-record'
import { fullName, lastNameFirst } from '@records/people/full-name'
import type { Address, UserProfile } from '@records/people/user-profile'
import { findProfiles, findStandards } from '@/api/school-records'
import { dayText } from '@/mixins/DateMixin'
import { displayTitle, isRole } from '@/store/who'
import { type Account, findPerson } from '../people'

/** All that the page of a person shows. */
export interface Person {
  profile: UserProfile
  account: Account
  /** The title of the role. */
  role: string
  standards: ClassNode[]
  /** The names of a learner's parents or a parent's children. */
  family: string[]
}

export async function loadPerson(uid: string, role: string): Promise<Person> {
  // These two do not depend on each other and load together; the names have to wait for the
  // profile's `care_of`.
  const [person, standards] = await Promise.all([findPerson(uid), findStandards()])
  const { childs, parents } = person.profile.care_of ?? {}
  // `childs` wins whenever it is set, even as an empty list; `parents` is read only when it is
  // null or undefined.
  return { ...person, role, standards, family: await findNames(childs ?? parents ?? []) }
}

async function findNames(uids: string[]): Promise<string[]> {
  if (!uids.length) return []
  const found = await findProfiles(uids)
  // Mapping over the uids, not over what was found, keeps their order and gives an entry even for
  // a uid without a profile.
  return uids.map((uid) => lastNameFirst(found.find(({ user_uid }) => user_uid === uid)?.name))
}

type Details = Record<string, string | number | null | undefined>

/** The first lines of the page. People see their own a little differently from the office. */
export function mainDetails({ profile, role, standards }: Person, isOwn: boolean): Details {
  const { name, designation, belongs_to, gender, birthday, class_assigned } = profile
  const title = displayTitle(role)
  const [standard, division] = standardAndDivision(wayTo(belongs_to, standards))
  const ofClass = isOwn
    ? { Standard: standard, Division: division }
    : { Class: classLabels(standards).find(({ value }) => value === belongs_to)?.label }
  // A class without a standard gives an empty list, which `flatMap` drops, so the joined text has
  // no gaps.
  const taught = (class_assigned ?? []).flatMap((id) => standardAndDivision(wayTo(id, standards))[0] ?? [])
  // The order of the keys is the order of the lines. Spreading `false` or an empty value adds no
  // key: a person without a birthday sees no such line, while the office still gets it.
  return {
    Name: fullName(name),
    ...(!isRole(role, 'learner') && { Designation: designation }),
    ...(isOwn ? { 'User type': title.toUpperCase() } : { 'User Type': title.charAt(0).toUpperCase() + title.slice(1) }),
    ...(isRole(role, 'learner') && ofClass),
    Gender: gender,
    ...(isOwn ? birthday && { 'Birth date': dayText(birthday) } : { 'Birth Date': dayText(birthday) }),
    ...(isRole(role, 'trainer') && { 'Class Assigned': taught.join(', ') }),
  }
}

export function personalDetails(
  { profile: { gr_no, qualification, joining_date }, role }: Person,
  isOwn: boolean,
): Details {
  return {
    ...(isRole(role, 'learner') ? { 'GR No.': gr_no } : { 'Employee No.': gr_no, Qualification: qualification }),
    ...((joining_date || !isOwn) && { 'Joining date': dayText(joining_date) }),
  }
}

/** The label of the linked persons; undefined where the page has no line for them. */
export function familyLabel({ profile: { care_of }, role }: Person, isOwn: boolean): string | undefined {
  // The office goes by the stored links, whatever the role; people themselves go by their role,
  // even when nobody is linked yet.
  if (!isOwn) return care_of?.parents || care_of?.childs ? 'Assigned Info' : undefined
  if (isRole(role, 'parent')) return 'Child Info'
  return isRole(role, 'learner') ? 'Parent Info' : undefined
}

export function addressText(address: Address | null, isOwn: boolean): string {
  // A null address becomes an empty object, so that each part is undefined and the text ends up
  // empty.
  const { block, building, street, landmark, locality, city, subdistrict, district, state, pincode } = address ?? {}
  const parts = isOwn
    ? [block, building, street, landmark, locality, city, subdistrict, district, state, pincode]
    : [block, building, street, landmark, city, pincode]
  // Blank parts go before joining, so no separator is doubled. Block 12, building " Rose " and
  // city "Pune" give "12, Rose, Pune" for oneself and "12 Rose Pune" for the office.
  return parts
    .map((part) => String(part ?? '').trim())
    .filter(Boolean)
    .join(isOwn ? ', ' : ' ')
}
