import type { DefRecord } from '@records/school/def-record'
import type { SiteConfig } from '@records/school/site-config'
import { errorCode } from '@/api/refusals'
import { app } from '@/api/server-client'
import type { Page, Query } from '@/api/services'
import { serverIdentity } from '@/api/server-state'

/** The school of a school's own server; null while the server knows of none. */
export async function schoolOfServer(): Promise<SiteConfig | null> {
  const identity = await serverIdentity()
  try {
    const school = await findSchool({ site_uuid: identity?.customer_uuid })
    if (!school) throw new Error('The server does not say which school it serves')
    return school
  } catch (error) {
    if (errorCode(error) === 404) return null
    throw error
  }
}

/** On the hosted server: the school whose user names end in "@" and this alias. */
export function schoolOfAlias(alias: string): Promise<SiteConfig | null> {
  return findSchool({ keydata: { customer: { licenceAlias: alias } } })
}

export async function findSchool(query: Query): Promise<SiteConfig | null> {
  const answer = await app.service('defs').find({ query: { keyid: 'site_config', ...query } })
  const [record] = (answer as Page<DefRecord<'site_config'>>).data
  return record?.keydata ?? null
}

/** "Anita@green" belongs to GREEN; "" when the name, or the school behind it, is missing. */
export function aliasOf(username: string): string {
  const [name, alias] = username.trim().split('@')
  return name && alias ? alias.toUpperCase() : ''
}

/** "Anita" becomes "anita@green"; a name that has its school stays. */
export function withAlias(typed: string, alias: string): string {
  const name = typed.trim()
  return (name.includes('@') ? name : `${name}@${alias}`).toLowerCase()
}
