import { addressOf, contactsOf, isVerified } from '@records/people/contacts'
import type { UserProfile } from '@records/people/user-profile'

const VERIFY = 'Kindly verify your email address'
const UPDATE = 'Kindly update your email address.'

/** What the dashboard asks of somebody whose e-mail address is missing or not verified. */
export function contactNotice({ contact_details }: Pick<UserProfile, 'contact_details'>): string | undefined {
  if (!contact_details) return VERIFY
  const { email } = contactsOf(contact_details)
  if (!email[0] || !addressOf(email[0])) return UPDATE
  return email.some(isVerified) ? undefined : VERIFY
}
