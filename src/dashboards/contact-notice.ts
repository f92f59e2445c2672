import type { UserProfile } from '@records/user-profile'

const VERIFY = 'Kindly verify your email address'
const UPDATE = 'Kindly update your email address.'

/** What the dashboard asks of somebody whose e-mail address is missing or not verified. */
export function contactNotice({ contact_details }: Pick<UserProfile, 'contact_details'>): string | undefined {
  if (!contact_details) return VERIFY
  const emails = contact_details.cdetails?.email ?? []
  const [first] = emails
  // An address as typed at registration is a bare text, which nobody has verified yet.
  if (!(typeof first === 'string' ? first : first?.email_address)) return UPDATE
  return emails.some((email) => typeof email === 'object' && email.email_verified) ? undefined : VERIFY
}
