/*
 * Checks which request, if any, somebody gets for the state of their e-mail addresses.
 */
import type { EmailContact, UserProfile } from '@records/people/user-profile'
import { expect, test } from 'vitest'
import { contactNotice } from './contact-notice'

const row = (email_address: string, email_verified = false): EmailContact => ({
  uuid: 'e',
  type: 'self',
  context: '',
  email_address,
  email_verified,
})
/**
 * Addresses come in two forms, plain text or a record with its verification, and both must be
 * understood.
 */
const withEmails = (...email: (string | EmailContact)[]): UserProfile['contact_details'] => ({ cdetails: { email } })

// Missing details ask for verification, whereas details without a usable first address ask for an
// update. One verified address, even the second, is enough for no notice.
test.each([
  ['no contact details', null, 'Kindly verify your email address'],
  ['no address', withEmails(), 'Kindly update your email address.'],
  ['an empty address', withEmails(row('')), 'Kindly update your email address.'],
  ['an address as typed at registration', withEmails('anna@green.example'), 'Kindly verify your email address'],
  ['an address that is not verified', withEmails(row('anna@green.example')), 'Kindly verify your email address'],
  ['a second address that is verified', withEmails(row('a@green.example'), row('b@green.example', true)), undefined],
])('%s', (_case, contact_details, notice) => {
  expect(contactNotice({ contact_details })).toBe(notice)
})
