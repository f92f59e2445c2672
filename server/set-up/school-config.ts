import { setUpDefinitions } from '@records/school/fresh-school'
import { digestOf } from '../access/secrets/keys'
import { json, sql } from '../database/sql'
import { storeDefinitions } from '../fresh-site'
import { completeSiteConfig } from '../services/school/complete-site-config'
import type { Store } from '../site-server'
import type { SchoolFile } from './school-file'

/** Who the school is comes from its file alone. */
export function storeSiteConfig(store: Store, school: SchoolFile): Promise<void> {
  const site_config = completeSiteConfig(store.settings, setUpDefinitions(school).site_config)
  return store.database.transaction(async () => {
    await storeDefinitions(store.database, site_config.uuid, { site_config })
    await storeKeys(store, school)
  })
}

/** Keys do not travel, so the record does not count as changed. */
export async function storeKeys({ database }: Store, { customerInfo, siteKey, partnerInfo }: SchoolFile) {
  const { app_key, app_token, is_active } = partnerInfo
  await database.rows(sql`
    UPDATE defs SET keydata = keydata || ${json({ partnerInfo: { is_active } })},
      partner_digest = ${app_key && app_token ? digestOf(app_key, app_token) : null},
      site_key_digest = ${siteKey ? digestOf(siteKey) : null}
    WHERE site_uuid = ${customerInfo.customer_uuid} AND keyid = 'site_config'`)
}
