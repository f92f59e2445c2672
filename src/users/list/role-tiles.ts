import type { Role } from '@records/people/role'
import type { RoleTile } from '@/store/screen-parameters'
import { displayTitle, hasRole, isHosted } from '@/store/who'

/** The roles whose users can be listed. A trainer has only learners, and only the hosted server has parents. */
export function roleTiles(roles: Role[]): RoleTile[] {
  const tile = (title: string, alias: string) => {
    const role = roles.find((one) => one.title === title)
    return role ? [{ id: role.uid, value: alias.charAt(0).toUpperCase() + alias.slice(1).toLowerCase() }] : []
  }
  if (hasRole('trainer')) return tile('learner', 'Learner')
  const titles = ['staff', 'Trainer', 'learner', ...(isHosted() ? ['parent'] : [])]
  return titles.flatMap((title) => tile(title, displayTitle(title)))
}
