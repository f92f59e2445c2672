import type { Customer } from '../school/site-config'

/** Why somebody with the right name and password still may not come in, as the login screen says it. */
export type ShutOut =
  | 'Site term stopped'
  | 'User not authenticated!'
  | 'You do not have access for online usage. Please contact your administrator.'

/** Why somebody who was signed in is back at the login screen, where there is no better reason. */
export const SESSION_ENDED = 'Your session has ended. Please sign in again.'

export interface Arrival {
  /** Title of the role. */
  role: string
  /** On the hosted server, not on a school's own one. */
  hosted: boolean
  /** Of the school's status record; null without one. */
  isSchoolReady?: boolean | null
  syncData?: Customer['syncData']
}

export function shutOut({ role, hosted, isSchoolReady, syncData }: Arrival): ShutOut | undefined {
  if (isSchoolReady === false && !['Incharge', 'Staff', 'staff'].includes(role)) return 'Site term stopped'
  if (!hosted && ['parent', 'admin'].includes(role.toLowerCase())) return 'User not authenticated!'

  const learnsAtSchoolOnly = Boolean(syncData?.isSync) && [0, false].includes(syncData?.isWebLogin ?? true)
  if (hosted && learnsAtSchoolOnly && !['Incharge', 'Admin'].includes(role)) {
    return 'You do not have access for online usage. Please contact your administrator.'
  }
  return undefined
}
