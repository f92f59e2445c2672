import { createHash, timingSafeEqual } from 'node:crypto'
import type { Database } from '../../database/connection'
import { sql } from '../../database/sql'

/** What the server keeps of a long key that machines show; people's passwords need a slower hash. */
export const digestOf = (...key: unknown[]) => createHash('sha256').update(JSON.stringify(key)).digest('hex')

/** Takes the same time wherever the two differ. */
export const isDigest = (kept: string | null | undefined, shown: string) =>
  kept?.length === shown.length && timingSafeEqual(Buffer.from(kept), Buffer.from(shown))

async function digestsOf(database: Database, site_uuid: unknown) {
  const [kept] = await database.rows<Record<'partner_digest' | 'site_key_digest', string | null>>(
    sql`SELECT partner_digest, site_key_digest FROM defs WHERE site_uuid = ${String(site_uuid)} AND keyid = 'site_config'`,
  )
  return kept
}

export async function isPartnerOf(
  database: Database,
  site_uuid: unknown,
  { app_key, app_token }: Record<string, unknown>,
) {
  return isDigest((await digestsOf(database, site_uuid))?.partner_digest, digestOf(app_key, app_token))
}

export async function isKeyOf(database: Database, site_uuid: string, siteKey: string) {
  return isDigest((await digestsOf(database, site_uuid))?.site_key_digest, digestOf(siteKey))
}
