/*
 * Turns a person's contacts into rows and proves them by a code. The rows must come first, because
 * a verification refers to the `uuid` of a row. `sendCode` creates it as pending, and
 * `sendverification` finds it again by the typed code and marks the row in the profile.
 */
import { CODE_LIFETIME } from '@records/people/code-lifetime'
import type { ContactVerification } from '@records/people/contact-verification'
import { contactsOf } from '@records/people/contacts'
import type { ContactDetails, UserProfile } from '@records/people/user-profile'
import { app } from '@/api/server-client'
import { asRows, type ContactRow, isRow } from '../contact-rows'

/** The profile with rows in place of the bare addresses that the office has typed. */
export async function withContactRows(profile: UserProfile): Promise<UserProfile> {
  // A falsy result means that there is nothing to store: the profile goes back as it came, without
  // a request.
  const contact_details = asRows(profile)
  return contact_details ? patchContacts(profile, contact_details) : profile
}

function patchContacts(profile: UserProfile, contact_details: ContactDetails) {
  const { id, contact_details: stored } = profile
  return app.service('user-profile').patch(id, { contact_details, before: { contact_details: stored } })
}

const generateAlpha = () => String.fromCharCode(...[0, 0, 0].map(() => 65 + Math.floor(Math.random() * 26)))

export function sendCode({ site_uuid, user_uid }: UserProfile, row: ContactRow): Promise<ContactVerification> {
  return app.service('verification').create({
    data: {
      site_uuid,
      user_uuid: user_uid,
      contact_type: 'email_address' in row ? 'email' : 'phone',
      referance_uuid: row.uuid,
      prefix_code: { required: true, code: generateAlpha() },
      otp: '',
      url_link: '',
      expiry: Date.now() + CODE_LIFETIME,
    },
    verification_status: 'Pending',
    send_status: '',
  })
}

/** The stored profile with the contact verified; undefined for a wrong code. */
export async function sendverification(profile: UserProfile, { data }: ContactVerification, otp: string) {
  const { prefix_code, referance_uuid, contact_type } = data
  // The typed code counts only together with the prefix and the row that its verification was
  // created for.
  const found = await app.service('verification').find({ query: { data: { otp, prefix_code, referance_uuid } } })
  const [matched] = found.data
  if (!matched) return undefined

  // For an email row this sets `email_verified`. Other rows and bare addresses pass through
  // unchanged.
  const rows = contactsOf(profile.contact_details)[contact_type].map((row) =>
    isRow(row) && row.uuid === referance_uuid ? { ...row, [`${contact_type}_verified`]: true } : row,
  )
  const cdetails = { ...profile.contact_details?.cdetails, [contact_type]: rows }
  // The profile is patched first: should that fail, the error reaches the caller before the
  // verification is marked as verified.
  const stored = await patchContacts(profile, { cdetails })
  await app.service('verification').patch(matched.id, { verification_status: 'Verified' })
  return stored
}
