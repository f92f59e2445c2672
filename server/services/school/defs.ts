import { BadRequest } from '@feathersjs/errors'
import { classLabels } from '@records/class-hierarchy'
import { type ClassHierarchy, type DefRecord, type KeyId, keydataOf, type ProductToClass } from '@records/def-record'
import type { SiteConfig } from '@records/site-config'
import type { Call, OpenCall } from '../../access/caller'
import { checkValue, updateRecords } from '../../database/records'
import { sql } from '../../database/sql'
import { tables } from '../../database/tables'
import type { SiteServer } from '../../site-server'
import { productBranding, whiteLabelBranding } from './default-branding'
import { findSchool } from '../sign-in/find-school'
import { recordService } from '../record-service'

export const defs = (site: SiteServer) => {
  const service = recordService<DefRecord>(site, tables.defs, {
    create: ({ keyid, keydata }, call) => prepare(keyid, keydata, call),
    patch: ({ keydata }, { keyid, keydata: stored }, call) => prepare(keyid, keydata, call, stored),
  })

  async function prepare(keyid: unknown, sent: unknown, { site_uuid }: Call, stored?: unknown) {
    if (typeof keyid !== 'string' || !Object.hasOwn(keydataOf, keyid))
      throw new BadRequest(`There are no definitions of the kind ${keyid}`)
    const keydata =
      keyid === 'site_config' ? completeSiteConfig(site, sent as SiteConfig, stored as SiteConfig | undefined) : sent
    checkValue(keydataOf[keyid as KeyId], keydata, keyid)
    if (keyid === 'class_hierarchy') await openProductsToAllClasses(site, site_uuid, keydata as ClassHierarchy)
    return { keyid, keydata }
  }

  return {
    ...service,

    async find(call: OpenCall) {
      if (!call.caller) return findSchool(site, call)
      return service.find(call as Call)
    },
  }
}

/** Takes over what is sent. Who the school is stays, and so does its partner; it never goes without a branding. */
function completeSiteConfig({ settings }: SiteServer, sent: SiteConfig, stored?: SiteConfig): SiteConfig {
  const customer = { ...stored?.customer, ...sent.customer }
  const isWhiteLabel = sent.products.some(({ productId }) => settings.whiteLabelProducts.includes(productId))
  return {
    ...stored,
    ...sent,
    ...(stored && { uuid: stored.uuid, partnerInfo: stored.partnerInfo }),
    customer: {
      ...customer,
      ...(stored && { licenceAlias: stored.customer.licenceAlias, customer_uuid: stored.customer.customer_uuid }),
      parentInfo: {
        customer_uuid: '',
        customer_type: 'parent',
        organisation: '',
        customer_branding: isWhiteLabel ? whiteLabelBranding : productBranding,
        ...customer.parentInfo,
      },
    },
  }
}

/** A product that everybody sees names all classes: new ones have to be among them. */
async function openProductsToAllClasses({ database }: SiteServer, site_uuid: string, { children }: ClassHierarchy) {
  const where = sql`site_uuid = ${site_uuid} AND keyid = 'product_to_class'`
  const [record] = await database.rows<{ keydata: ProductToClass[] }>(sql`SELECT keydata FROM defs WHERE ${where}`)
  if (!record) return
  const assignedClass = classLabels(children).map(({ value }) => value)
  const keydata = record.keydata.map((entry) => (entry.assignedTo === 'all' ? { ...entry, assignedClass } : entry))
  await updateRecords(database, tables.defs, { keydata, is_synced: false }, where)
}
