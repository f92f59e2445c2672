import { classIds } from '@records/school/class-hierarchy'
import type { ClassHierarchy, ClassNode, DefRecord } from '@records/school/def-record'
import { findDefinition } from '@/api/school-records'
import { app } from '@/api/server-client'
import { changeList, saveDefinition } from '../definitions'
import { entriesForTree } from '../products/product-entries'

/** How many people belong to the classes at or below these nodes. */
export async function countLearners(nodes: ClassNode[]): Promise<number> {
  const { total } = await app.service('user-profile').find({ query: { belongs_to: classIds(nodes), $limit: 0 } })
  return total
}

/** From now on the editor opens only after a question. */
export async function saveHierarchy(record: DefRecord<'class_hierarchy'>, tree: ClassHierarchy): Promise<void> {
  const status = await findDefinition('status')
  if (status && !status.keydata.isHierarchyFrozen) {
    await saveDefinition(status, { ...status.keydata, isHierarchyFrozen: true })
  }
  await saveDefinition(record, tree)
}

export async function assignProduct({ children }: ClassHierarchy): Promise<void> {
  const school = await findDefinition('site_config')
  if (!school) return
  await changeList('product_to_class', (stored = []) =>
    entriesForTree(school.keydata.products, stored, classIds(children)),
  )
}
