/*
 * Reads the site_config definitions that the caller may see and turns each into a short row with
 * the school's name and address in one text.
 */
import type { DefRecord } from '@records/school/def-record'
import type { SiteRow } from '@records/school/site-config'
import type { Call } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'

/** The schools of this server for an Admin of the hosted one; everybody else's own. */
export const siteConfig = ({ database, settings }: SiteServer) => ({
  async find({ caller }: Call) {
    const seesAll = settings.hosted && caller.role === 'Admin'
    const schools = await database.rows<DefRecord<'site_config'>>(sql`
      SELECT keydata, "createdAt" FROM defs
      WHERE keyid = 'site_config' AND (${seesAll} OR site_uuid = ${caller.site_uuid}) ORDER BY id`)
    const data = schools.map(({ keydata: { uuid, schoolName, customer }, createdAt }): SiteRow => {
      // Only the first address counts, without its empty or nested parts: "12 Hill Road", "" and
      // "Pune" become "12 Hill Road, Pune". Without an address the text is empty.
      const lines = Object.values(customer.address?.[0] ?? {}).filter((line) => line && typeof line !== 'object')
      return { uid: uuid, site_name: schoolName, address: lines.join(', '), createdAt }
    })
    // All rows make up one page, whatever paging the query asks for.
    return { total: data.length, limit: data.length, skip: 0, data }
  },
})
