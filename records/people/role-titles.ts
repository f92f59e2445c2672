import type { Customer } from '../school/site-config'

/** What each role is called on screen, by role key. */
export type RoleTitles = Partial<Record<string, string>>

const DEFAULT_TITLES: RoleTitles = {
  hode: 'Incharge',
  staff: 'staff',
  learner: 'learner',
  trainer: 'Trainer',
  parent: 'parent',
}

/** The school's own words for its roles, where it has some. */
export function roleTitles(customer?: Customer): RoleTitles {
  const own = customer?.user_aliases?.titles
  return own ? { ...own, parent: 'parent' } : DEFAULT_TITLES
}

/** The key of a role in `RoleTitles`: "hode" for the in-charge, else the role's title in lower case. */
export function roleKey(title: string): string {
  const key = title.toLowerCase()
  return key === 'incharge' ? 'hode' : key
}
