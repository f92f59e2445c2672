/*
 * Serves the records of a school's definitions through the general record service, with a
 * preparation before each write and an addition to one kind of read. Created and patched values
 * both pass through prepare, which completes and checks them and keeps the classes and the
 * products open to all of them in step. Reading site_config adds details of the installed
 * packages, which are not taken from the stored record.
 */
import { isDeepStrictEqual } from 'node:util'
import { BadRequest, Conflict } from '@feathersjs/errors'
import {
  type ClassHierarchy,
  type DefRecord,
  type KeyId,
  keydataOf,
  type ProductToClass,
} from '@records/school/def-record'
import type { SiteConfig } from '@records/school/site-config'
import type { Call } from '../access/caller'
import { recordService } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { checkValue } from '../database/records'
import { tables } from '../database/tables'
import { completeSiteConfig } from './complete-site-config'
import { openProductsToAllClasses, openToAllClasses } from './product-classes'
import { describeProducts } from './school-products'
import { readDefinitions } from './stored-definitions'

export const defs = (site: SiteServer) => {
  const service = recordService<DefRecord>(site, tables.defs, {
    create: ({ keyid, keydata }, call) => prepare(keyid, keydata, call),
    async patch({ keydata, read }, { keyid, keydata: stored }, call) {
      const changed = await prepare(keyid, keydata, call, stored)
      // The same change comes again when its first answer got lost. Older pages do not say what they have read.
      const isKnown = read === undefined || [read, changed.keydata].some((known) => isDeepStrictEqual(known, stored))
      // Example: stored is B. A patch that read B passes, and so does one that read A and again
      // yields B; one that read A and yields C is refused.
      if (!isKnown) throw new Conflict('It has been changed meanwhile')
      return changed
    },
  })

  async function prepare(keyid: unknown, sent: unknown, { site_uuid }: Call, stored?: unknown) {
    // hasOwn keeps out inherited names such as "toString", which a plain lookup would find.
    if (typeof keyid !== 'string' || !Object.hasOwn(keydataOf, keyid))
      throw new BadRequest(`There are no definitions of the kind ${keyid}`)
    const keydata =
      keyid === 'site_config'
        ? completeSiteConfig(site.settings, sent as SiteConfig, stored as SiteConfig | undefined)
        : sent
    // Checked after completion, so that a site_config may be sent without the parts that are
    // filled in.
    checkValue(keydataOf[keyid as KeyId], keydata, keyid)
    if (keyid === 'class_hierarchy') {
      // The new tree is handed over because it is not stored yet at this point; reading it back
      // would give the old classes.
      await openProductsToAllClasses(site.database, site_uuid, keydata as ClassHierarchy)
    }
    if (keyid === 'product_to_class') {
      const { class_hierarchy = { children: [] } } = await readDefinitions(site.database, site_uuid)
      return { keyid, keydata: openToAllClasses(keydata as ProductToClass[], class_hierarchy) }
    }
    return { keyid, keydata }
  }

  return {
    ...service,

    async find(call: Call) {
      const answer = await service.find(call)
      if (call.query.keyid !== 'site_config') return answer
      // The answer is either a plain list or a page with data. The record is changed in place, so
      // the answer returned below carries the described products.
      const [school] = (Array.isArray(answer) ? answer : (answer.data ?? [])) as { keydata?: SiteConfig }[]
      if (school?.keydata) school.keydata.products = await describeProducts(site.database, school.keydata.products)
      return answer
    },
  }
}
