import { contactsOf } from '@records/people/contacts'
import type { UserProfile } from '@records/people/user-profile'
import { type ContactRow, emailRow, isRow, phoneRow, storedRow } from '../contact-rows'
import { type Draft, recoveryOf } from './draft'

const lowerCase = (text: string) => text.toLowerCase()

/** A new person, all but the role. */
export function newProfile(draft: Draft) {
  const { name, gender, birthday, joining_date, belongs_to, gr_no, email, phone } = draft
  return {
    name,
    gender,
    birthday: birthday || undefined,
    joining_date: joining_date || undefined,
    belongs_to,
    gr_no,
    contact_details: { cdetails: { email: email.map(lowerCase), phone } },
    password_recovery: recoveryOf(draft),
  }
}

function commonChanges(draft: Draft, stored: UserProfile): Partial<UserProfile> {
  const { name, gender, avatar, address, designation, qualification, gr_no, birthday, reason_of_leave } = draft
  return {
    name,
    gender,
    avatar,
    address,
    designation,
    qualification,
    gr_no,
    reason_of_leave,
    birthday: birthday || undefined,
    care_of: { ...stored.care_of, ...draft.care_of },
    is_synced: false,
  }
}

/** A list of bare texts stays one; in a list of rows the unchanged ones stay whole. */
export function officeChanges(draft: Draft, stored: UserProfile): Partial<UserProfile> {
  const { email, phone } = contactsOf(stored.contact_details)
  const written = <Row extends ContactRow>(before: (string | Row)[], entry: string, newRow: (address: string) => Row) =>
    storedRow(before, entry) ?? (before.some(isRow) ? newRow(lowerCase(entry)) : lowerCase(entry))
  const cdetails = {
    ...stored.contact_details?.cdetails,
    email: draft.email.map((entry) => written(email, entry, emailRow)),
    phone: draft.phone.map((entry) => written(phone, entry, phoneRow)),
  }
  return {
    ...commonChanges(draft, stored),
    belongs_to: draft.belongs_to,
    joining_date: draft.joining_date || null,
    leaving_date: draft.leaving_date || undefined,
    contact_details: { cdetails },
  }
}

export function ownChanges(draft: Draft, stored: UserProfile): Partial<UserProfile> {
  const { email, phone } = contactsOf(stored.contact_details)
  const { defaultEmail, defaultPhone, emailNotificationFlags } = draft
  const cdetails = {
    email: draft.email.map((entry) => ({
      ...(storedRow(email, entry) ?? { ...emailRow(entry), notification_flag: false }),
      default: defaultEmail.includes(entry),
      // Notifications are chosen only together with a default address.
      ...(defaultEmail.length > 0 && { notification_flag: emailNotificationFlags.includes(entry) }),
    })),
    phone: draft.phone.map((entry) => ({
      ...(storedRow(phone, entry) ?? { ...phoneRow(entry), notification_flag: false }),
      default: defaultPhone.includes(entry),
    })),
    email_notification_flag: stored.contact_details?.cdetails?.email_notification_flag ?? true,
  }
  return { ...commonChanges(draft, stored), contact_details: { cdetails } }
}
