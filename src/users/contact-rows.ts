import { addressOf, contactsOf } from '@records/people/contacts'
import type { ContactDetails, EmailContact, PhoneContact } from '@records/people/user-profile'
import { uid } from 'quasar'

export type ContactRow = EmailContact | PhoneContact

export const emailRow = (email_address: string): EmailContact => ({
  uuid: uid(),
  type: 'self',
  context: '',
  email_address,
  email_verified: false,
  default: false,
  social: [],
})

export const phoneRow = (phone_number: string): PhoneContact => ({
  uuid: uid(),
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

export const isRow = (contact: string | ContactRow) => typeof contact !== 'string'

/** The stored row of this address, whole; undefined for a new address or a bare text. */
export function storedRow<Row extends ContactRow>(stored: (string | Row)[], address: string): Row | undefined {
  return stored.find((row): row is Row => isRow(row) && addressOf(row) === address)
}

/** Only rows can be verified. Undefined when there is no bare text left to turn into one. */
export function asRows(details: ContactDetails | null): ContactDetails | undefined {
  const { email, phone } = contactsOf(details)
  if ([...email, ...phone].every(isRow)) return undefined
  const turned = <Row extends ContactRow>(list: (string | Row)[], newRow: (address: string) => Row) =>
    list.map((entry, place) => (typeof entry === 'string' ? { ...newRow(entry), default: place === 0 } : entry))
  return { cdetails: { ...details?.cdetails, email: turned(email, emailRow), phone: turned(phone, phoneRow) } }
}
