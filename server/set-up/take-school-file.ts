import { existsSync } from 'node:fs'
import { setUpDefinitions } from '@records/school/fresh-school'
import { digestOf } from '../access/secrets/keys'
import type { Store } from '../access/site-server'
import { json, sql } from '../database/sql'
import { completeSiteConfig } from '../school/complete-site-config'
import { readSchoolFile, type SchoolFile } from '../school/school-file'
import { storeDefinitions } from '../school/stored-definitions'

/** Who the school is comes from its file alone. */
export function storeSiteConfig(store: Store, school: SchoolFile): Promise<void> {
  const site_config = completeSiteConfig(store.settings, setUpDefinitions(school).site_config)
  return store.database.transaction(async () => {
    await storeDefinitions(store.database, site_config.uuid, { site_config })
    await storeKeys(store, school)
  })
}

/** Neither keys nor `syncData` travel, so the record does not count as changed. */
export async function storeKeys(store: Store, school: SchoolFile): Promise<void> {
  const { customerInfo, siteKey, partnerInfo } = school
  const { app_key, app_token, is_active } = partnerInfo
  await storeSyncData(store, school)
  await store.database.rows(sql`
    UPDATE defs SET keydata = keydata || ${json({ partnerInfo: { is_active } })},
      partner_digest = ${app_key && app_token ? digestOf(app_key, app_token) : null},
      site_key_digest = ${siteKey ? digestOf(siteKey) : null}
    WHERE site_uuid = ${customerInfo.customer_uuid} AND keyid = 'site_config'`)
}

/** Whether the school synchronises, and who signs in on the hosted server. A file that does not say changes nothing. */
async function storeSyncData({ database }: Store, { customerInfo }: SchoolFile): Promise<void> {
  const { customer_uuid, syncData } = customerInfo
  if (!syncData) return
  await database.rows(sql`
    UPDATE defs SET keydata = jsonb_set(keydata, '{customer,syncData}', ${json(syncData)})
    WHERE site_uuid = ${customer_uuid} AND keyid = 'site_config'`)
}

/**
 * The school's name, address, logo and words for its roles: the file alone says them, and the hosted server hears of them
 * as of any change. What the file leaves out stays, and a record that says the same already is not written.
 */
async function storeIdentity({ database }: Store, { customerInfo }: SchoolFile): Promise<void> {
  const { customer_uuid, customerName, address, logo, user_aliases } = customerInfo
  const customer = sql`keydata -> 'customer' || ${json({ customerName, address, logo, user_aliases })}`
  const changed = {
    site_config: sql`jsonb_set(keydata || ${json({ schoolName: customerName })}, '{customer}', ${customer})`,
    // The tree's top node is the school.
    class_hierarchy: sql`jsonb_set(keydata, '{children,0,value}', ${json(customerName)}, false)`,
  }
  for (const [keyid, keydata] of Object.entries(changed)) {
    await database.rows(sql`
      UPDATE defs SET keydata = ${keydata}, is_synced = false, "updatedAt" = now()
      WHERE site_uuid = ${customer_uuid} AND keyid = ${keyid} AND keydata <> ${keydata}`)
  }
}

/**
 * What a school's own server takes from the file at each start, long after the set-up. A file that cannot be read keeps
 * no server from starting.
 */
export async function takeSchoolFile(store: Store): Promise<void> {
  if (store.settings.hosted || !existsSync(store.settings.schoolFile)) return
  try {
    const school = await readSchoolFile(store.settings)
    await storeSyncData(store, school)
    await storeIdentity(store, school)
  } catch (error) {
    console.error("The school's file is not taken over:", (error as Error).message)
  }
}
