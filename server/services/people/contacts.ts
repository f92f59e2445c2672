/*
 * Prepares the contact details of a changed profile before they are stored, by comparing each sent
 * row with the rows stored so far.
 */
import type { ContactDetails, EmailContact, PhoneContact, UserProfile } from '@records/user-profile'
import type { Values } from '../record-service'

/** Nobody declares an address verified, and a changed one is not. A notification flag that is not sent stays. */
export function withContacts(sent: Values, stored: UserProfile): Values {
  const details = sent.contact_details as ContactDetails | null | undefined
  // Without contact rows there is nothing to compare, and the values pass unchanged.
  if (!details?.cdetails) return sent
  const before = stored.contact_details?.cdetails ?? {}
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
  // Both the uuid and the address must match: a known row with a new address counts as new, and so
  // does a known address under another uuid.
  const same = before.find(
    (other) => typeof other === 'object' && other.uuid === row.uuid && other[address] === row[address],
  )
  // The mark comes from the stored row alone and overwrites whatever was sent; with no match it is
  // false.
  return { ...row, [verified]: typeof same === 'object' && same[verified] === true }
}
