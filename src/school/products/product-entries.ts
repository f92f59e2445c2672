import { entryOf } from '@records/school/products-of-classes'
import type { SiteProduct } from '@records/school/site-config'
import { findDefinition, getAllStandards } from '@/api/school-records'
import { isManager } from '@/store/who'
import { saveDefinition } from '../definitions'

/**
 * The product's entry, with all classes of the school and those that have the product. One that has come since the
 * classes were last saved is given to all of them. Undefined where the classes have never been saved.
 */
export async function findClassesOf(product: SiteProduct) {
  const [classes, record] = await Promise.all([getAllStandards(), findDefinition('product_to_class')])
  if (!record) return undefined
  const stored = record.keydata.find((known) => known.productId === product.productId)
  const all = classes.map(({ value }) => value)
  const entry = stored ?? { ...entryOf(product, [], all), productVersion: product.productVersion }
  if (!stored && isManager()) await saveDefinition(record, [...record.keydata, entry])
  // A class that has been removed since is not shown.
  const assigned = (entry.assignedClass ?? []).flatMap((id) => classes.find(({ value }) => value === id) ?? [])
  return { entry, classes, assigned }
}
