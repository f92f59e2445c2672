/*
 * Checks the path from a stored profile through the draft to the changes and faults of the form.
 * Most cases start from one stored learner or from a profile whose fields are null, change a few
 * fields of the draft and look at what would be sent or refused. The stored data has odd values on
 * purpose of the cases: they must survive an untouched form and raise no fault.
 */
import type { SecurityQuestion } from '@records/people/user'
import type { UserProfile } from '@records/people/user-profile'
import { expect, test } from 'vitest'
import { asRows, emailRow, phoneRow } from '../contact-rows'
import { answerChanges, newProfile, officeChanges, ownChanges } from './changes'
import { type Draft, setUserData, type Use, withQuestions } from './draft'
import { faultsOf } from './faults'

const verified = {
  ...emailRow('diya', 'Diya@home.example'),
  email_verified: true,
  default: true,
  notification_flag: true,
}
/**
 * The first number would fail the pattern of the office and that of the person, as would the pin
 * code 'N/A' below. Neither is reported, since only entries that differ from the earlier draft are
 * checked.
 */
const phones = [phoneRow('diya', '+91 98765'), { ...phoneRow('diya', '9876543210'), default: true }]
const stored = {
  user_uid: 'diya',
  name: { firstname: 'Diya', lastname: 'Menon' },
  gender: 'Female',
  birthday: '2017-01-26',
  address: { city: 'Nashik', pincode: 'N/A' },
  care_of: { parents: ['mother'] },
  contact_details: { cdetails: { email: [verified], phone: phones, email_notification_flag: false } },
} as UserProfile
const draft = (changes: Partial<Draft> = {}) => ({ ...setUserData(stored), ...changes })

// prettier-ignore
const blank = { name: null, address: null, contact_details: null, care_of: null, gender: null } as UserProfile
// The blank profile matters here: its nulls become empty texts and a default address context in
// the draft, and these must not pass for something typed.
test.each([officeChanges, ownChanges])('%o of an untouched form are none', (changes) => {
  for (const profile of [stored, blank])
    expect(changes(setUserData(profile), setUserData(profile), profile)).toBeUndefined()
})

test('who types something sends it with what stood there, and the kind of a new address', () => {
  const start = setUserData(blank)
  const typed = { ...start, address: { ...start.address, street: 'Lake' }, phone: ['98765432'] }
  expect(officeChanges(start, typed, blank)).toMatchObject({
    address: { context: 'Residence', street: 'Lake' },
    contact_details: { cdetails: { phone: ['98765432'] } },
    before: { address: undefined, contact_details: undefined },
  })
  // The three keys are address, contact_details and before. Name, gender and care_of are null in
  // the profile too, but nobody touched them, so they must stay out.
  expect(Object.keys(officeChanges(start, typed, blank) ?? {})).toHaveLength(3)
})

// One profile has both kinds of list, which shows that the choice between row and text is made for
// emails and phones separately. The new email is also lower-cased, while the verified row keeps
// its flags.
test('the office adds rows to a list of rows, and bare texts to a list of those', () => {
  const mixed = { ...stored, contact_details: { cdetails: { email: [verified], phone: ['0253123456'] } } }
  const changed = draft({ email: [verified.email_address, 'Diya@School.example'], phone: ['0253123456', '98765432'] })
  expect(officeChanges(setUserData(mixed), changed, mixed)?.contact_details?.cdetails).toMatchObject({
    email: [verified, { email_address: 'diya@school.example', email_verified: false }],
    phone: ['0253123456', '98765432'],
  })
})

test('bare texts become the same rows on every server, and rows stay as they are', () => {
  const bare = { ...stored, contact_details: { cdetails: { email: ['a@b.in', 'c@d.in'], phone: phones } } }
  const turned = asRows(bare)
  expect(turned?.cdetails).toMatchObject({ email: [{ default: true }, { default: false }], phone: phones })
  expect(asRows(bare)).toEqual(turned)
  // A bare text whose address already has a row is put at the end; turning the list into rows
  // again must drop it instead of making a second row.
  const added = { cdetails: { ...turned?.cdetails, email: [...(turned?.cdetails?.email ?? []), 'a@b.in'] } }
  expect(asRows({ ...stored, contact_details: added })).toEqual(turned)
  expect(asRows({ ...stored, contact_details: turned ?? null })).toBeUndefined()
})

test.each([
  ['never answered', null],
  ['answered before the birth date was corrected', withQuestions(['*******', '*******', '*******'])],
])('the answers that the birth date gives are saved with the profile: %s', (_, recovery) => {
  const start = setUserData(stored, recovery)
  // The same draft stands on both sides, yet there is a change: the earlier side takes the answers
  // as loaded, the new side works out the first two from the birth date. The third is passed
  // through, hidden or empty as it was.
  const changes = answerChanges(start, start)
  const answersIn = (list?: SecurityQuestion[] | null) => list?.slice(0, 3).map(({ answer }) => answer)
  expect(answersIn(changes?.password_recovery)).toEqual(['2017', 'January', start.answers[2]])
  expect(answersIn(changes?.before?.password_recovery)).toEqual(start.answers.slice(0, 3))
  // Without a birth date the first two answers are null, and null in place of an empty answer must
  // not count as a change.
  const unknown = setUserData({ ...stored, birthday: null })
  expect(answerChanges(unknown, unknown)).toBeUndefined()
})

test('a new person has the birth date as the first two answers', () => {
  const answers = (birthday: string) => newProfile({ ...setUserData(), birthday }).password_recovery.slice(0, 3)
  expect(answers('2010-01-01').map(({ answer }) => answer)).toEqual(['2010', 'January', ''])
  expect(answers('').map(({ answer }) => answer)).toEqual([null, null, ''])
})

const nameless = { firstname: '', middlename: '', lastname: '' }
// The expected names are compared in order, so they also fix the order in which faults are told. A
// joining date equal to the birth date passes and one a day earlier does not, but the person is
// not told of it while the birth date is unchanged. '91 9876543210' suits only the person, whose
// pattern allows a country's code and a space; '12345678' has the eight digits that the office
// needs but not the person's ten.
test.each<[Use, Partial<Draft>, string[]]>([
  ['own', {}, []],
  ['office', { name: nameless }, []],
  ['own', { name: nameless, gender: null }, ['firstname', 'lastname', 'gender']],
  ['register', { name: nameless, email: ['a@b'] }, ['firstname', 'belongs_to', 'email']],
  ['office', { joining_date: '2017-01-26' }, []],
  ['office', { joining_date: '2017-01-25' }, ['dates']],
  ['own', { joining_date: '2017-01-25' }, []],
  ['office', { phone: ['12345678'], email: ['"a b"@[10.0.0.1]'] }, []],
  ['office', { phone: ['91 9876543210'], email: ['a..b@c.in'] }, ['email', 'phone']],
  ['own', { phone: ['91 9876543210'] }, []],
  ['own', { phone: ['12345678'], address: { ...draft().address, pincode: '42A' } }, ['phone', 'pincode']],
])('%s with %j has the faults %j', (use, changes, faults) => {
  expect(Object.keys(faultsOf(use, 'learner', draft(changes), draft()))).toEqual(faults)
})
