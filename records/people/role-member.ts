import type { User } from './user'
import type { UserProfile } from './user-profile'

/** A row of `getRoleOfUsersData`: `id` is the profile's, `status` the account's. */
export type RoleMember = Pick<UserProfile, 'id' | 'user_uid' | 'name' | 'care_of'> & Pick<User, 'username' | 'status'>

/** A row of `getUserData`: `uname` is the person's full name. */
export type ExportedUser = { uname: string } & Pick<User, 'username' | 'passcode'> & Pick<UserProfile, 'belongs_to'>
