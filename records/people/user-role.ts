import { Type, type Static } from '@feathersjs/typebox'
import { storedPerSite } from '../stored'

/** Which role an account has; one per account. */
export const UserRole = Type.Object({
  ...storedPerSite,
  user_id: Type.String(),
  role_id: Type.String(),
})
export type UserRole = Static<typeof UserRole>
