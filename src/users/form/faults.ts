import { isEmailAddress } from '@records/people/email-address'
import { checkDateIsGreaterOrNot } from '@/mixins/DateMixin'
import { isRole } from '@/store/who'
import type { Draft, Use } from './draft'

export type Faults = Partial<
  Record<'firstname' | 'lastname' | 'gender' | 'belongs_to' | 'dates' | 'email' | 'phone' | 'pincode', string>
>

/** The office types numbers without a country's code; a person's own number may have one. */
const PHONES = { register: /^.{1,12}$/, office: /^\d{8,11}$/, own: /^(\d{1,3}[- ]?)?\d{10}$/ }

const REQUIRED = 'Please fill in the required fields'

/** What keeps the form from being saved, in the order in which it is told. What was stored before never does. */
export function faultsOf(use: Use, role: string, draft: Draft, before: Draft): Faults {
  const { name, gender, belongs_to, birthday, joining_date, address } = draft
  const added = (kind: 'email' | 'phone') => draft[kind].filter((entry) => !before[kind].includes(entry))
  const faults: Faults = {}

  if (use === 'register') {
    if (!name.firstname) faults.firstname = 'Please fill in all the details'
    if (isRole(role, 'learner') && !belongs_to) faults.belongs_to = 'Please select class'
  }
  const mayMendDates = use === 'office' || (use === 'own' && birthday !== before.birthday)
  if (mayMendDates && checkDateIsGreaterOrNot(birthday, joining_date)) {
    faults.dates = 'Joining date can be only later than birth date'
  }
  if (use === 'own') {
    if (!name.firstname.trim()) faults.firstname = REQUIRED
    if (!name.lastname.trim()) faults.lastname = REQUIRED
    if (!gender) faults.gender = 'Please select gender.'
  }
  if (!added('email').every(isEmailAddress)) faults.email = 'Please review the email ID'
  if (!added('phone').every((entry) => PHONES[use].test(entry))) faults.phone = 'Please review phone number'
  if (address.pincode !== before.address.pincode && /\D/.test(address.pincode))
    faults.pincode = 'Please review pin code'
  return faults
}

/** For the field that has this fault. */
export const markedBy = (fault: string | undefined) => ({ error: fault !== undefined, errorMessage: fault })
