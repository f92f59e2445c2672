import { addressOf, contactsOf } from '@records/people/contacts'
import { BIRTH_QUESTIONS, SECURITY_QUESTIONS } from '@records/people/security-questions'
import type { SecurityQuestion } from '@records/people/user'
import type { UserProfile } from '@records/people/user-profile'
import { calendarDay, getDateFormat } from '@/mixins/DateMixin'
import { type ContactRow, isRow } from '../contact-rows'

/** Who fills the profile form in: the office for a new person or for a known one, or the person. */
export type Use = 'register' | 'office' | 'own'

/** What the fields of the form hold. */
export type Draft = ReturnType<typeof setUserData>

/** Without a profile, that of somebody new. */
export function setUserData(profile?: UserProfile, recovery?: SecurityQuestion[] | null) {
  const { name, address, care_of } = profile ?? {}
  const { email, phone } = contactsOf(profile?.contact_details)
  const marked = (list: (string | ContactRow)[], flag: 'default' | 'notification_flag') =>
    list.filter((row) => isRow(row) && row[flag]).map(addressOf)
  return {
    name: { firstname: name?.firstname ?? '', middlename: name?.middlename ?? '', lastname: name?.lastname ?? '' },
    gender: profile ? profile.gender : 'Male',
    avatar: undefined as string | undefined,
    belongs_to: profile?.belongs_to ?? '',
    gr_no: profile?.gr_no ?? '',
    designation: profile?.designation ?? '',
    qualification: profile?.qualification ?? '',
    birthday: calendarDay(profile?.birthday),
    joining_date: calendarDay(profile?.joining_date),
    leaving_date: calendarDay(profile?.leaving_date),
    reason_of_leave: profile?.reason_of_leave ?? '',
    address: { ...EMPTY_ADDRESS, ...(address ?? { context: 'Residence' }), pincode: String(address?.pincode ?? '') },
    care_of: { name: care_of?.name ?? '', relation: care_of?.relation ?? '', contact: care_of?.contact ?? '' },
    email: email.map(addressOf),
    phone: phone.map(addressOf),
    defaultEmail: marked(email, 'default'),
    defaultPhone: marked(phone, 'default'),
    emailNotificationFlags: marked(email, 'notification_flag'),
    /** In the order of the security questions; a stored one is hidden. */
    answers: SECURITY_QUESTIONS.map((_, place) => recovery?.[place]?.answer ?? ''),
  }
}

const EMPTY_ADDRESS = {
  context: '',
  block: '',
  building: '',
  street: '',
  landmark: '',
  city: '',
  state: '',
  district: '',
  subdistrict: '',
  locality: '',
}

export const withQuestions = (answers: (string | null)[]): SecurityQuestion[] =>
  SECURITY_QUESTIONS.map((question, place) => ({ question, answer: answers[place] }))

/** The first answers follow from the birth date. */
export const recoveryOf = ({ birthday, answers }: Draft) =>
  withQuestions([
    getDateFormat(birthday, 'YYYY'),
    getDateFormat(birthday, 'MMMM'),
    ...answers.slice(BIRTH_QUESTIONS.length),
  ])
