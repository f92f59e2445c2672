/*
 * Works out which addresses in a sent profile count as verified. The client's own flag is not
 * believed: `verifiedAs` compares each row with the stored contacts and with the proofs, and
 * `withContacts` puts the results into a copy of what was sent.
 */
import { contactsOf } from '@records/people/contacts'
import { ContactDetails, type EmailContact, type PhoneContact, type UserProfile } from '@records/people/user-profile'
import type { Values } from '../access/record-service'
import { checkValue } from '../database/records'
import type { Proof } from './verification'

/**
 * An address is verified once its code has been entered, and no longer when it has changed. A notification flag that is
 * not sent stays.
 */
export function withContacts(sent: Values, stored?: UserProfile, proofs: Proof[] = []): Values {
  const details = sent.contact_details as ContactDetails | null | undefined
  if (!details?.cdetails) return sent
  checkValue(ContactDetails, details, 'contact_details')
  const before = contactsOf(stored?.contact_details)
  const flag = stored?.contact_details?.cdetails?.email_notification_flag
  // The stored flag steps in only for undefined, so a false that was sent is kept.
  const { email, phone, email_notification_flag = flag } = details.cdetails
  const cdetails = {
    email: email?.map(verifiedAs('email_address', 'email_verified', proofs, before.email)),
    phone: phone?.map(verifiedAs('phone_number', 'phone_verified', proofs, before.phone)),
    email_notification_flag,
  }
  return { ...sent, contact_details: { cdetails } }
}

function verifiedAs<Contact extends EmailContact | PhoneContact>(
  address: keyof Contact,
  verified: keyof Contact,
  proofs: Proof[],
  before: (string | Contact)[],
) {
  // The uuid and the address count together, so neither a new address in an old row nor an old
  // address in a new row inherits the mark.
  const nameOf = (row: Contact) => JSON.stringify([row.uuid, row[address]])
  const known = new Set(before.flatMap((old) => (typeof old === 'object' && old[verified] ? nameOf(old) : [])))
  const proven = new Set(proofs.map((proof) => JSON.stringify([proof.uuid, proof.address])))
  return (row: string | Contact): string | Contact => {
    if (typeof row === 'string') return row
    const isProven = proven.has(nameOf(row)) && row[verified] === true
    // Say row 1 was verified with address A. Sent again with A it stays verified, even if the flag
    // says false; sent with B it needs a proof for row 1 and B, and the flag set to true.
    return { ...row, [verified]: known.has(nameOf(row)) || isProven }
  }
}
