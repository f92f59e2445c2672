import type { CourseJson, CourseNode } from './product'

/** The node whose children are the product's courses. */
export const courseRoot = (tree?: CourseJson): CourseNode | undefined => tree?.data[0]

/** The node whose children are the shelves of the product's library; not every product has one. */
export const libraryRoot = (tree?: CourseJson): CourseNode | undefined => tree?.data[1]?.data?.[1]

/** Some assets have a `name` only. */
export const titleOf = ({ value, name }: CourseNode): string => value || name || ''

/** The nodes that a path of ids names, each a child of the one before; undefined when one of them is gone. */
export function nodesOnPath(nodes: CourseNode[], [id, ...below]: string[]): CourseNode[] | undefined {
  if (id === undefined) return []
  const node = nodes.find((candidate) => candidate.id === id)
  const rest = node && nodesOnPath(node.data ?? [], below)
  return node && rest && [node, ...rest]
}

/** A lesson or shelf, and the names from the top of the tree down to it. */
export interface Lesson {
  id: string
  way: string[]
  items: CourseNode[]
}

/** Every lesson below a node, in the order of the tree. */
export function lessonsIn(node: CourseNode, above: string[] = []): Lesson[] {
  const way = [...above, node.value]
  const children = node.data ?? []
  return node.isClass ? [{ id: node.id, way, items: children }] : children.flatMap((child) => lessonsIn(child, way))
}

/** The groups and lessons that a school sees, without their assets. */
export function outlineOf(nodes: CourseNode[], hiddenNames: string[] = []): CourseNode[] {
  return nodes
    .filter(({ value, isClass }) => isClass !== undefined && !hiddenNames.includes(value))
    .map((node) => ({ ...node, data: node.isClass ? [] : outlineOf(node.data ?? [], hiddenNames) }))
}
