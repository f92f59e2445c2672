import { childName, newChildId } from '@records/school/class-hierarchy'
import type { ClassNode, Enumeration } from '@records/school/def-record'

/** The first child decides whether a node holds classes or branches: `isClass` counts only for that one. */
export function addChild(parent: ClassNode, value: ClassNode['value'], isClass: boolean): ClassNode {
  const kind = parent.children[0]?.isClass ?? isClass
  const child = { id: newChildId(parent), value, isClass: kind, child_enum: '', children: [] }
  parent.children.push(child)
  return child
}

export function bind(node: ClassNode, enumeration: Enumeration | undefined): void {
  node.child_enum = enumeration?.id ?? ''
  node.enum = enumeration?.name ?? ''
}

/** The new children take their names from the enumeration's first member on, whatever children the node has. */
export function addChildren(parent: ClassNode, enumeration: Enumeration, count: number, isClass: boolean): void {
  for (let position = 1; position <= count; position++) addChild(parent, childName(position, enumeration), isClass)
  if (count >= 1) bind(parent, enumeration)
}

export function addNodeBranch(parent: ClassNode, enumerations: Enumeration[]): void {
  const enumeration = enumerations.find(({ id }) => id === parent.child_enum)
  addChild(parent, childName(parent.children.length + 1, enumeration), false)
}

export function nameChildren({ children }: ClassNode, enumeration: Enumeration): void {
  children.forEach((child, place) => (child.value = childName(place + 1, enumeration)))
}

export function removeChild(parent: ClassNode, { id }: ClassNode): void {
  parent.children = parent.children.filter((child) => child.id !== id)
  if (!parent.children.length) bind(parent, undefined)
}

const allNodes = (nodes: ClassNode[]): ClassNode[] => nodes.flatMap((node) => [node, ...allNodes(node.children)])

/** Every node that is named from this enumeration gets its name anew. Ids stay, and so do learners and trainers. */
export function setChildEnum(tree: ClassNode[], enumeration: Enumeration): void {
  for (const node of allNodes(tree)) if (node.child_enum === enumeration.id) nameChildren(node, enumeration)
}

/** Brings up to date what a node says of itself. An enumeration that has been deleted keeps its last name. */
export function describeNodes(tree: ClassNode[], enumerations: Enumeration[]): void {
  for (const node of allNodes(tree)) {
    node.header = node === tree[0] ? 'root' : node.isClass ? 'leaf' : 'child'
    const enumeration = enumerations.find(({ id }) => id === node.child_enum)
    if (enumeration) bind(node, enumeration)
  }
}
