/*
 * Keeps the products of a school: which it has, in which version, and how they are described. The
 * version is noted in two records, site_config and product_to_class, which changeVersion updates
 * together. Reading goes through productsOf, and describeProducts joins the entries with the rows
 * of installed products.
 */
import type { Product } from '@records/content/product'
import { entryOf } from '@records/school/products-of-classes'
import type { DescribedProduct, SiteProduct } from '@records/school/site-config'
import type { Store } from '../access/site-server'
import type { Database } from '../database/connection'
import { updateRecords } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { classesOf, lockDefinition, readDefinitions } from './stored-definitions'

/** Makes a version that is installed the one that a school uses. A product that is new there is for all classes. */
export function changeVersion({ database }: Store, site_uuid: string, product: SiteProduct): Promise<void> {
  const { productId, productName, productVersion } = product
  const write = ({ id }: { id: number }, keydata: unknown) =>
    updateRecords(database, tables.defs, { keydata }, sql`id = ${id}`)

  // One transaction for both records, so that they cannot end up with different versions. Other
  // code that locks both should keep this order, or two changes could wait for each other.
  return database.transaction(async () => {
    const school = await lockDefinition(database, site_uuid, 'site_config')
    if (school) {
      // Only these three fields are passed on; whatever else the caller's product holds stays out
      // of the record.
      const products = withEntry(school.keydata.products, { productId, productName, productVersion })
      await write(school, { ...school.keydata, products })
    }
    const given = await lockDefinition(database, site_uuid, 'product_to_class')
    if (given) {
      const entry = entryOf(product, given.keydata, classesOf(await readDefinitions(database, site_uuid)))
      await write(given, withEntry(given.keydata, { ...entry, productName, productVersion }))
    }
  })
}

/** The products that a school has, each in one version. */
export async function productsOf(database: Database, site_uuid: string): Promise<SiteProduct[]> {
  // A school without a site_config gives no row, and thus an empty list.
  const [school] = await database.rows<{ products: SiteProduct[] }>(sql`
    SELECT keydata -> 'products' AS products FROM defs WHERE site_uuid = ${site_uuid} AND keyid = 'site_config'`)
  return school?.products ?? []
}

/**
 * Returns a new list. With A in version 1 stored, an entry for A in version 2 is merged in its old
 * place and keeps the fields that it does not name; an entry for B goes to the end.
 */
export const withEntry = <Entry extends { productId: string }>(entries: Entry[], entry: Entry) =>
  entries.some(({ productId }) => productId === entry.productId)
    ? entries.map((each) => (each.productId === entry.productId ? { ...each, ...entry } : each))
    : [...entries, entry]

/** A school's products with what the list of packages shows of them. */
export async function describeProducts(database: Database, products: SiteProduct[]): Promise<DescribedProduct[]> {
  // The window takes the earliest createdAt of all installed versions of a product: with version 1
  // from January and version 2 from May, both rows say January. So the query must not filter by
  // version; the right row is picked below.
  const installed = await database.rows<Omit<Product, 'course_data'>>(sql`
    SELECT "productId", "productVersion", description, cals, "updatedAt",
      min("createdAt") OVER (PARTITION BY "productId") AS "createdAt"
    FROM products WHERE "productId" = ANY(${products.map(({ productId }) => productId)})`)
  return products.map((product) => {
    const { productId, productName: name, productVersion: version } = product
    const row = installed.find((each) => each.productId === productId && each.productVersion === version)
    // A version that is not installed has no row and gets empty strings. The later ?? also turns a
    // null in cals or description into one.
    const { cals, description, createdAt: created = '', updatedAt: updated = '' } = row ?? {}
    return { ...product, name, version, cals: cals ?? '', description: description ?? '', created, updated }
  })
}
