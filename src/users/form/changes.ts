/*
 * Turns drafts of the profile form into what is sent to the server. A new person is built straight
 * from the draft. For a known one the starting and the edited draft go through the same builder,
 * and changesOf compares the two results and hands back what differs, with the stored values as
 * `before`. The office and the person have builders of their own, because they edit different
 * fields and treat contacts differently.
 */
import { contactsOf } from '@records/people/contacts'
import type { UserProfile } from '@records/people/user-profile'
import { changesOf } from '@/api/record-forms'
import { type ContactRow, contactsFor, emailRow, isRow, phoneRow } from '../contact-rows'
import { type Draft, recoveryOf, withQuestions } from './draft'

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

/**
 * The avatar is undefined in a fresh draft, so it counts as a change only once a picture has been
 * put there.
 */
const commonFields = (draft: Draft) => ({
  name: draft.name,
  gender: draft.gender,
  avatar: draft.avatar,
  address: draft.address,
  designation: draft.designation,
  qualification: draft.qualification,
  gr_no: draft.gr_no,
  reason_of_leave: draft.reason_of_leave,
  birthday: draft.birthday || undefined,
  care_of: draft.care_of,
})

/** A list of bare texts stays one; in a list of rows the unchanged ones stay whole. */
function officeFields(draft: Draft, { user_uid, contact_details }: UserProfile): Partial<UserProfile> {
  const { email, phone } = contactsOf(contact_details)
  // The stored list as a whole decides the kind of a new entry: a single row in it makes the new
  // one a row, while an empty list or one of bare texts gets a bare text. So '98765432' added to
  // ['0253123456'] stays a text.
  const written = <Row extends ContactRow>(
    entries: string[],
    stored: (string | Row)[],
    newRow: (person: string, address: string) => Row,
  ) =>
    contactsFor(entries, stored, (entry) =>
      stored.some(isRow) ? newRow(user_uid, lowerCase(entry)) : lowerCase(entry),
    )
  return {
    ...commonFields(draft),
    belongs_to: draft.belongs_to,
    joining_date: draft.joining_date || null,
    leaving_date: draft.leaving_date || undefined,
    contact_details: {
      cdetails: { email: written(draft.email, email, emailRow), phone: written(draft.phone, phone, phoneRow) },
    },
  }
}

function ownFields(draft: Draft, { user_uid, contact_details }: UserProfile): Partial<UserProfile> {
  const { email, phone } = contactsOf(contact_details)
  const { defaultEmail, defaultPhone, emailNotificationFlags } = draft
  const emails = contactsFor(draft.email, email.filter(isRow), (entry) => emailRow(user_uid, entry))
  const phones = contactsFor(draft.phone, phone.filter(isRow), (entry) => phoneRow(user_uid, entry))
  // The whole of cdetails is rebuilt, so flags that the draft does not hold are carried over from
  // the stored profile: a stored false email_notification_flag stays false, and only a missing one
  // becomes true.
  const cdetails = {
    email: emails.map((row) => ({
      ...row,
      default: defaultEmail.includes(row.email_address),
      // Notifications are chosen only together with a default address.
      notification_flag: defaultEmail.length
        ? emailNotificationFlags.includes(row.email_address)
        : (row.notification_flag ?? false),
    })),
    phone: phones.map((row) => ({
      ...row,
      default: defaultPhone.includes(row.phone_number),
      notification_flag: row.notification_flag ?? false,
    })),
    email_notification_flag: contact_details?.cdetails?.email_notification_flag ?? true,
  }
  return { ...commonFields(draft), contact_details: { cdetails } }
}

/**
 * Both drafts are built against the same stored profile, so defaults filled in by the form cancel
 * out: a stored null name is three empty texts on both sides and is not sent.
 */
export const officeChanges = (start: Draft, draft: Draft, stored: UserProfile) =>
  changesOf(stored, officeFields(draft, stored), officeFields(start, stored))

export const ownChanges = (start: Draft, draft: Draft, stored: UserProfile) =>
  changesOf(stored, ownFields(draft, stored), ownFields(start, stored))

/** Whether the account has the answers that follow from the birth date, only the server can tell: it hides them. */
export const answerChanges = (start: Draft, draft: Draft) =>
  changesOf({ password_recovery: withQuestions(start.answers) }, { password_recovery: recoveryOf(draft) })
