import { classIds } from '@records/school/class-hierarchy'
import type { ClassHierarchy, DefRecord } from '@records/school/def-record'
import { entryOf } from '@records/school/products-of-classes'
import { countRecords } from '@/api/count-records'
import { findDefinition } from '@/api/school-records'
import { ChangedMeanwhile, changeList, getDefinition, replaceKnown, saveDefinition } from '../definitions'

export const countLearners = (classes: string[]): Promise<number> =>
  countRecords('user-profile', { belongs_to: classes })

/** From now on the editor opens only after a question. `known` are the states of the tree that the editor knows. */
export async function saveHierarchy(known: ClassHierarchy[], tree: ClassHierarchy): Promise<DefRecord> {
  const status = await findDefinition('status')
  if (status && !status.keydata.isHierarchyFrozen) {
    await saveDefinition(status, { ...status.keydata, isHierarchyFrozen: true })
  }
  const record = await getDefinition('class_hierarchy')
  replaceKnown(known, record.keydata, tree)
  const kept = classIds(tree.children)
  // Somebody may have come into a class since it was removed in the editor.
  const removed = classIds(record.keydata.children).filter((id) => !kept.includes(id))
  if (await countLearners(removed)) throw new ChangedMeanwhile()
  return saveDefinition(record, tree)
}

/**
 * For whatever has saved the tree: one entry for each of the school's products. `anew` gives each of them to all
 * classes, also where they were chosen by hand.
 */
export async function assignProduct({ children }: ClassHierarchy, { anew = false } = {}): Promise<void> {
  const school = await findDefinition('site_config')
  if (!school) return
  await changeList('product_to_class', (stored = []) =>
    school.keydata.products.map((product) => entryOf(product, anew ? [] : stored, classIds(children))),
  )
}
