import { useSession } from '@/store/session'
import { hasRole, isHosted, isManager } from '@/store/who'

/** Who deletes and exports users: the administrator of the hosted server, the in-charge of a school's own. */
export const managesUsers = (): boolean => hasRole(isHosted() ? 'admin' : 'incharge')

/** Who adds users. */
export const getPermissionForThis = (): boolean => hasRole('admin') || managesUsers()

/** Who moves learners and issues their leaving certificates. */
export function placesLearners(): boolean {
  if (hasRole('trainer', 'learner', 'parent')) return false
  return isManager() || (useSession().userLoggedInfo?.userPermission.includes('manageUser') ?? false)
}
