import { StringEnum, Type, type Static } from '@feathersjs/typebox'
import { Nullable, storedPerSite } from '../stored'

/** `answer` is "" or null while unanswered, else `HIDDEN_ANSWER`: no answer ever leaves the server. */
export const SecurityQuestion = Type.Object({ question: Type.String(), answer: Type.Optional(Nullable(Type.String())) })
export type SecurityQuestion = Static<typeof SecurityQuestion>

/** The account a person signs in with. `uid` is what other records call `user_uid`, `user_id`, `actor`, `created_by`. */
export const User = Type.Object({
  ...storedPerSite,
  uid: Type.String(),
  /** "name@alias", lower case; null until the person has chosen it. */
  username: Nullable(Type.String()),
  /** One-time code for choosing name and password; "" once they are chosen. */
  passcode: Nullable(Type.String()),
  /** Always the nine questions of `SECURITY_QUESTIONS`, in their order. */
  password_recovery: Nullable(Type.Array(SecurityQuestion)),
  /** Whether the account may sign in. */
  status: Type.Boolean(),
  loggedin: Type.Boolean(),
  activity_status: StringEnum(['active', 'idle', '']),
})
export type User = Static<typeof User>
