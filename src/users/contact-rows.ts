import { addressOf, type Contact, contactsOf } from '@records/people/contacts'
import type { ContactDetails, EmailContact, PhoneContact, UserProfile } from '@records/people/user-profile'
import { v5 as namedUuid } from 'uuid'

export type ContactRow = EmailContact | PhoneContact

/** The same on the school's two servers, so that they know one address for one. */
const uuidOf = (person: string, address: string) =>
  namedUuid(`${person} ${address}`, '0d7c3c0e-52f1-4b0e-9d3b-6a1f6a0f8c55')

export const emailRow = (person: string, email_address: string): EmailContact => ({
  uuid: uuidOf(person, email_address),
  type: 'self',
  context: '',
  email_address,
  email_verified: false,
  default: false,
  social: [],
})

export const phoneRow = (person: string, phone_number: string): PhoneContact => ({
  uuid: uuidOf(person, phone_number),
  type: 'Self',
  context: '',
  country: 'IN',
  country_code: '+91',
  phone_number,
  extention: '',
  phone_verified: false,
  default: false,
  social: [],
})

export const isRow = <Row extends ContactRow>(contact: string | Row): contact is Row => typeof contact !== 'string'

/** The contacts for what a form lists: the stored ones, whole, and those `added`. */
export function contactsFor<Stored extends Contact>(
  listed: string[],
  stored: Stored[],
  added: (address: string) => Stored,
): Stored[] {
  // Older versions have stored some addresses twice, and the form lists them so.
  const left = [...stored]
  return listed.map((address) => {
    const place = left.findIndex((contact) => addressOf(contact) === address)
    return left.splice(place, place < 0 ? 0 : 1)[0] ?? added(address)
  })
}

/** Only rows can be verified. Undefined when there is no bare text left to turn into one. */
export function asRows({ user_uid, contact_details }: UserProfile): ContactDetails | undefined {
  const { email, phone } = contactsOf(contact_details)
  if ([...email, ...phone].every(isRow)) return undefined
  const turned = <Row extends ContactRow>(list: (string | Row)[], newRow: (person: string, address: string) => Row) =>
    list.flatMap((entry, place) => {
      if (typeof entry !== 'string') return entry
      const hasRow = list.some((other) => isRow(other) && addressOf(other) === entry)
      return hasRow ? [] : { ...newRow(user_uid, entry), default: place === 0 }
    })
  return { cdetails: { ...contact_details?.cdetails, email: turned(email, emailRow), phone: turned(phone, phoneRow) } }
}
