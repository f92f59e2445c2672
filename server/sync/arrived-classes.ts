import { classIds } from '@records/school/class-hierarchy'
import type { ClassHierarchy, ClassNode } from '@records/school/def-record'
import { json, sql } from '../database/sql'
import type { SchoolCall } from '../hosted/school-call'
import { openProductsToAllClasses } from '../school/product-classes'
import type { Arrival } from './arrival'

const treeOf = (row?: Arrival['row']) => ((row?.keydata as ClassHierarchy | undefined)?.children ?? []) as ClassNode[]

/**
 * Which side's change of the tree wins, `mergeRecords` has decided. But a class that somebody is in comes back: learners
 * have travelled before, so that both servers know who is in one that only one of them has removed.
 */
export async function followDefinitions({ database, site_uuid }: SchoolCall, arrivals: Arrival[]): Promise<void> {
  const where = sql`site_uuid = ${site_uuid} AND keyid = 'class_hierarchy'`
  const arrival = arrivals.find(({ row }) => row.keyid === 'class_hierarchy')
  const [before, now] = [treeOf(arrival?.before), treeOf(arrival?.row)]
  const left = new Set(classIds(now))
  const removed = isSetUpAnew(before, now) ? [] : classIds(before).filter((id) => !left.has(id))
  const inUse = await database.rows<{ belongs_to: string }>(sql`
    SELECT DISTINCT belongs_to FROM user_profile WHERE site_uuid = ${site_uuid} AND belongs_to = ANY(${removed})`)
  if (inUse.length) {
    const children = withClasses(now, before, new Set(inUse.map(({ belongs_to }) => belongs_to)))
    await database.rows(sql`UPDATE defs SET keydata = ${json({ children })}, is_synced = false WHERE ${where}`)
  }
  const [stored] = await database.rows<{ keydata: ClassHierarchy }>(sql`SELECT keydata FROM defs WHERE ${where}`)
  if (stored) await openProductsToAllClasses(database, site_uuid, stored.keydata)
}

/** Then the school has been told that its learners are left without a class. */
function isSetUpAnew([before]: ClassNode[], [now]: ClassNode[]): boolean {
  const standards = new Set(now?.children.map(({ id }) => id))
  const kept = before?.children.some(({ id }) => standards.has(id))
  return !kept && Boolean(now?.children.length)
}

/** The nodes as they are now, with those of these classes that were there before, and what stood above them. */
function withClasses(now: ClassNode[], before: ClassNode[], classes: Set<string>): ClassNode[] {
  const former = new Map(before.map((node) => [node.id, node]))
  const left = new Set(now.map(({ id }) => id))
  const nodes = now.map((node) => {
    const old = former.get(node.id)
    return old ? { ...node, children: withClasses(node.children, old.children, classes) } : node
  })
  for (const [place, old] of before.entries()) {
    if (left.has(old.id)) continue
    const children = withClasses([], old.children, classes)
    if (children.length || classes.has(old.id)) nodes.splice(place, 0, { ...old, children })
  }
  return nodes
}
