import { StringEnum, Type, type Static } from '@feathersjs/typebox'
import { CalendarDay, Nullable, storedPerSite } from '../stored'

export const PersonName = Type.Object({
  firstname: Type.Optional(Nullable(Type.String())),
  middlename: Type.Optional(Nullable(Type.String())),
  lastname: Type.Optional(Nullable(Type.String())),
})
export type PersonName = Static<typeof PersonName>

const contactRow = {
  uuid: Type.String(),
  type: Type.String(),
  context: Type.String(),
  default: Type.Optional(Type.Boolean()),
  social: Type.Optional(Type.Array(Type.Unknown())),
}

export const EmailContact = Type.Object({
  ...contactRow,
  email_address: Type.String(),
  email_verified: Type.Optional(Type.Boolean()),
  notification_flag: Type.Optional(Type.Boolean()),
})
export type EmailContact = Static<typeof EmailContact>

export const PhoneContact = Type.Object({
  ...contactRow,
  country: Type.String(),
  country_code: Type.String(),
  phone_number: Type.String(),
  extention: Type.Optional(Type.String()),
  phone_verified: Type.Optional(Type.Boolean()),
  notification_flag: Type.Optional(Type.Boolean()),
})
export type PhoneContact = Static<typeof PhoneContact>

/** Lists hold bare addresses (as typed at registration) or whole rows (once the person has opened the own profile). */
export const ContactDetails = Type.Object({
  cdetails: Type.Optional(
    Type.Object({
      email: Type.Optional(Type.Array(Type.Union([Type.String(), EmailContact]))),
      phone: Type.Optional(Type.Array(Type.Union([Type.String(), PhoneContact]))),
      email_notification_flag: Type.Optional(Type.Boolean()),
    }),
  ),
})
export type ContactDetails = Static<typeof ContactDetails>

export const Address = Type.Partial(
  Type.Object({
    context: Type.String(),
    block: Type.String(),
    building: Type.String(),
    street: Type.String(),
    landmark: Type.String(),
    city: Type.String(),
    pincode: Type.Union([Type.String(), Type.Number()]),
    state: Type.String(),
    district: Type.String(),
    subdistrict: Type.String(),
    locality: Type.String(),
  }),
)
export type Address = Static<typeof Address>

/** The guardian as typed in, and the linked accounts of parents or children. */
const CareOf = Type.Object({
  name: Type.Optional(Nullable(Type.String())),
  relation: Type.Optional(Nullable(Type.String())),
  contact: Type.Optional(Nullable(Type.String())),
  parents: Type.Optional(Type.Array(Type.String())),
  childs: Type.Optional(Type.Array(Type.String())),
})

/** Where a learner stands between two terms: term-states.ts has the steps. The last three have left. */
export const TermState = StringEnum([
  '',
  'pending',
  'done',
  'detain',
  'complete',
  'commit',
  'passout',
  'lc',
  'inactive',
])
export type TermState = Static<typeof TermState>

/** The person behind an account. */
export const UserProfile = Type.Object({
  ...storedPerSite,
  user_uid: Type.String(),
  name: Nullable(PersonName),
  gender: Nullable(StringEnum(['Male', 'Female', 'Other'])),
  birthday: Nullable(CalendarDay),
  joining_date: Nullable(CalendarDay),
  leaving_date: Nullable(CalendarDay),
  reason_of_leave: Nullable(Type.String({ maxLength: 200 })),
  /** A learner's number in the general register, everybody else's employee number. */
  gr_no: Nullable(Type.String({ maxLength: 50 })),
  /** 0 while the learner has none. */
  roll_no: Type.Integer(),
  /** A learner's division; "" for none. */
  belongs_to: Type.String(),
  /** A trainer's divisions in the order assigned; null for none, never an empty list. */
  class_assigned: Nullable(Type.Array(Type.String())),
  status: Nullable(TermState),
  designation: Nullable(Type.String({ maxLength: 25 })),
  qualification: Nullable(Type.String({ maxLength: 30 })),
  /** Id of the uploaded picture. */
  avatar: Nullable(Type.String()),
  address: Nullable(Address),
  contact_details: Nullable(ContactDetails),
  care_of: Nullable(CareOf),
})
export type UserProfile = Static<typeof UserProfile>
