/*
 * Finds one school's `site_config` record and answers it as a page with a `total` of 0 or 1.
 * Partner keys, where they are sent, are checked first and under a limit on tries. Both ways end
 * in `readPublicSchool`, which cuts the record down before it leaves.
 */
import { NotAuthenticated, NotFound } from '@feathersjs/errors'
import type { DefRecord } from '@records/school/def-record'
import type { SiteConfig } from '@records/school/site-config'
import type { OpenCall } from '../access/caller'
import { isPartnerOf } from '../access/secrets/keys'
import { limitTries } from '../access/secrets/tries'
import type { SiteServer } from '../access/site-server'
import type { Database } from '../database/connection'
import { allOf, type Sql, sql } from '../database/sql'

interface Asked {
  customer?: { licenceAlias?: string }
  partnerInfo?: { app_key: string; app_token: string }
}

/** What the login screen shows of a school, before anybody has signed in. */
export const findSchool =
  ({ database, settings }: SiteServer) =>
  async ({ query, site_uuid, connection }: OpenCall) => {
    if (query.keyid !== 'site_config') throw new NotAuthenticated('Sign in first')
    const { customer, partnerInfo } = (query.keydata ?? {}) as Asked
    const alias = customer?.licenceAlias

    const conditions: Sql[] = []
    if (settings.hosted && site_uuid) conditions.push(sql`site_uuid = ${site_uuid}`)
    if (settings.hosted && alias) conditions.push(sql`keydata #>> '{customer,licenceAlias}' = ${alias}`)
    // `readPublicSchool` takes the first row it gets, so without a condition a hosted server would
    // answer with an arbitrary school.
    if (settings.hosted && !conditions.length) throw new NotFound('Which school?')

    // A refused key and a missing record both give undefined, so the answer does not tell which it
    // was.
    const find = async () => {
      if (partnerInfo && !(await isPartnerOf(database, site_uuid, partnerInfo))) return undefined
      return readPublicSchool(database, allOf(conditions))
    }
    // No account is named here, so tries with partner keys count against the address.
    const school = partnerInfo
      ? await limitTries(database, { kind: 'partner key', address: connection.address }, find)
      : await find()

    // The login screen tells a server without a school from one that does not answer.
    if (!school && !alias && !partnerInfo) throw new NotFound('There is no such school')
    // An alias or a key that leads nowhere gives an empty page, not an error.
    const data = school ? [school] : []
    return { total: data.length, limit: 1, skip: 0, data }
  }

/** What anybody may know of a school. */
export async function readPublicSchool(database: Database, where: Sql) {
  const [record] = await database.rows<Pick<DefRecord<'site_config'>, 'id' | 'keyid' | 'keydata'>>(
    sql`SELECT id, keyid, keydata FROM defs WHERE keyid = 'site_config' AND ${where}`,
  )
  return record && { ...record, keydata: publicPart(record.keydata) }
}

/**
 * Lists what goes out, so an entry added to `SiteConfig` stays hidden until it is named here.
 */
function publicPart({ uuid, schoolName, customer, partnerInfo }: SiteConfig) {
  const { customer_uuid, customerName, licenceAlias, logo, address, syncData, parentInfo } = customer
  return {
    uuid,
    schoolName,
    customer: { customer_uuid, customerName, licenceAlias, logo, address, syncData, parentInfo },
    partnerInfo,
  }
}
