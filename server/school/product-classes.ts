import { isDeepStrictEqual } from 'node:util'
import { BadRequest } from '@feathersjs/errors'
import { TOO_LARGE } from '@records/largest-message'
import { classIds } from '@records/school/class-hierarchy'
import type { ClassHierarchy, ProductToClass } from '@records/school/def-record'
import { entryOf } from '@records/school/products-of-classes'
import type { Database } from '../database/connection'
import { json, sql } from '../database/sql'
import { productsOf } from './school-products'
import { lockDefinition } from './stored-definitions'

/** Of classes, in the entries of all products: a large school has 200 classes and a few products. */
const MOST_NAMES = 100_000

/** A product that everybody sees names all classes. */
export function openToAllClasses(entries: ProductToClass[], { children }: ClassHierarchy): ProductToClass[] {
  const assignedClass = classIds(children)
  if (assignedClass.length * entries.length > MOST_NAMES) throw new BadRequest(TOO_LARGE)
  return entries.map((entry) => (entry.assignedTo === 'all' ? { ...entry, assignedClass } : entry))
}

/** For whatever has changed the classes. The record keeps its time, so that it travels in the run that brought them. */
export async function openProductsToAllClasses(database: Database, site_uuid: string, tree: ClassHierarchy) {
  const where = sql`site_uuid = ${site_uuid} AND keyid = 'product_to_class'`
  const record = await lockDefinition(database, site_uuid, 'product_to_class')
  if (!record) return
  // A record that the other server has made knows only the products there.
  const known = new Set(record.keydata.map(({ productId }) => productId))
  const others = (await productsOf(database, site_uuid)).filter(({ productId }) => !known.has(productId))
  const entries = [...record.keydata, ...others.map((product) => entryOf(product, [], []))]
  const keydata = openToAllClasses(entries, tree)
  if (isDeepStrictEqual(keydata, record.keydata)) return
  await database.rows(sql`UPDATE defs SET keydata = ${json(keydata)}, is_synced = false WHERE ${where}`)
}
