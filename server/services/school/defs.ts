/*
 * Keeps a school's definitions, each a value whose form depends on its keyid. Signed-in callers go
 * through the common record service, where prepare completes and checks what they send. Calls
 * without a caller go elsewhere: a search finds the school, and a create belongs to the first
 * set-up.
 */
import { BadRequest } from '@feathersjs/errors'
import { classIds } from '@records/school/class-hierarchy'
import {
  type ClassHierarchy,
  type DefRecord,
  type KeyId,
  keydataOf,
  type ProductToClass,
} from '@records/school/def-record'
import type { SiteConfig } from '@records/school/site-config'
import type { Call, OpenCall } from '../../access/caller'
import type { SiteServer } from '../../access/site-server'
import { checkValue, updateRecords } from '../../database/records'
import { sql } from '../../database/sql'
import { tables } from '../../database/tables'
import { describeProducts } from '../../products/school-products'
import { completeSiteConfig } from '../../school/complete-site-config'
import { recordService, type Values } from '../record-service'
import { createFirstDefinition } from '../set-up/first-run'
import { findSchool } from '../sign-in/find-school'

export const defs = (site: SiteServer) => {
  const service = recordService<DefRecord>(site, tables.defs, {
    create: ({ keyid, keydata }, call) => prepare(keyid, keydata, call),
    // The kind comes from the stored record, so a patch cannot turn one kind of definition into
    // another.
    patch: ({ keydata }, { keyid, keydata: stored }, call) => prepare(keyid, keydata, call, stored),
  })

  async function prepare(keyid: unknown, sent: unknown, { site_uuid }: Call, stored?: unknown) {
    // Looks at own keys only: a name such as "toString", which every object inherits, is no kind.
    if (typeof keyid !== 'string' || !Object.hasOwn(keydataOf, keyid))
      throw new BadRequest(`There are no definitions of the kind ${keyid}`)
    const keydata =
      keyid === 'site_config'
        ? completeSiteConfig(site.settings, sent as SiteConfig, stored as SiteConfig | undefined)
        : sent
    // The check comes after the completion, so it judges the value that will be stored, and before
    // the products are touched.
    checkValue(keydataOf[keyid as KeyId], keydata, keyid)
    if (keyid === 'class_hierarchy') await openProductsToAllClasses(site, site_uuid, keydata as ClassHierarchy)
    return { keyid, keydata }
  }

  return {
    ...service,

    // For signed-in callers, a search for exactly site_config also gets its products described.
    // This changes the first record of the answer in place and leaves the stored one alone.
    async find(call: OpenCall) {
      if (!call.caller) return findSchool(site, call)
      const answer = await service.find(call as Call)
      if (call.query.keyid !== 'site_config') return answer
      // The answer is a bare array or a page with data, depending on the limit asked for.
      const [school] = (Array.isArray(answer) ? answer : (answer.data ?? [])) as { keydata?: SiteConfig }[]
      if (school?.keydata) school.keydata.products = await describeProducts(site.database, school.keydata.products)
      return answer
    },

    create: (body: Values, call: OpenCall) =>
      call.caller ? service.create(body, call as Call) : createFirstDefinition(site, body, call),
  }
}

/** A product that everybody sees names all classes: new ones have to be among them. */
async function openProductsToAllClasses({ database }: SiteServer, site_uuid: string, { children }: ClassHierarchy) {
  const where = sql`site_uuid = ${site_uuid} AND keyid = 'product_to_class'`
  const [record] = await database.rows<{ keydata: ProductToClass[] }>(sql`SELECT keydata FROM defs WHERE ${where}`)
  // A school that has assigned no products yet has nothing to widen.
  if (!record) return
  const assignedClass = classIds(children)
  // Replaces the whole list of classes, so a removed class disappears from it as well. Entries
  // assigned to anything but "all" stay as they are.
  const keydata = record.keydata.map((entry) => (entry.assignedTo === 'all' ? { ...entry, assignedClass } : entry))
  await updateRecords(database, tables.defs, { keydata, is_synced: false }, where)
}
