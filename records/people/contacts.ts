import type { ContactDetails, EmailContact, PhoneContact } from './user-profile'

/** A bare text, as typed at registration, or a whole row. */
export type Contact = string | EmailContact | PhoneContact

/** A person's two lists, each in the form in which it is stored. Older profiles hold one text in place of a list. */
export function contactsOf(details: ContactDetails | null | undefined) {
  const { email, phone } = details?.cdetails ?? {}
  return { email: email ? [email].flat() : [], phone: phone ? [phone].flat() : [] }
}

/** The e-mail address or the telephone number. */
export function addressOf(contact: Contact): string {
  if (typeof contact === 'string') return contact
  return 'email_address' in contact ? contact.email_address : contact.phone_number
}

/** Nobody has verified a bare text. */
export function isVerified(contact: Contact): boolean {
  if (typeof contact === 'string') return false
  return ('email_address' in contact ? contact.email_verified : contact.phone_verified) === true
}
