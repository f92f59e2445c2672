import { childName, newChildId, nextChildName } from '@records/school/class-hierarchy'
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

export function addChildren(parent: ClassNode, enumeration: Enumeration, count: number, isClass: boolean): void {
  for (let added = 0; added < count; added++) {
    addChild(parent, nextChildName(parent.children, enumeration), isClass)
  }
  if (count >= 1) bind(parent, enumeration)
}

export function addNodeBranch(parent: ClassNode, enumerations: Enumeration[]): void {
  const enumeration = enumerations.find(({ id }) => id === parent.child_enum)
  addChild(parent, nextChildName(parent.children, enumeration), false)
}

export function nameChildren({ children }: ClassNode, enumeration: Enumeration): void {
  children.forEach((child, place) => (child.value = childName(place + 1, enumeration)))
}

export function removeChild(parent: ClassNode, { id }: ClassNode): void {
  parent.children = parent.children.filter((child) => child.id !== id)
  if (!parent.children.length) bind(parent, undefined)
}

const allNodes = (nodes: ClassNode[]): ClassNode[] => nodes.flatMap((node) => [node, ...allNodes(node.children)])

/**
 * An enumeration has been edited: its members that went give way, in order, to those that came, and a class that had a
 * mere number gets a name. All others stay what the school calls them.
 */
export function setChildEnum(tree: ClassNode[], before: string[], { id, data }: Enumeration): void {
  const gone = before.filter((name) => !data.includes(name))
  const came = data.filter((name) => !before.includes(name))
  for (const { children } of allNodes(tree).filter(({ child_enum }) => child_enum === id)) {
    const isFree = (name: string) => !children.some(({ value }) => String(value) === name)
    const rename = (child: ClassNode, name = '') => name && isFree(name) && (child.value = name)
    for (const child of children) rename(child, came[gone.indexOf(String(child.value))])
    for (const child of children) if (typeof child.value === 'number') rename(child, came.find(isFree))
  }
}

/** Enumerations may have been renamed since the tree was saved. One that has been deleted keeps its last name. */
export function renameEnumerations(tree: ClassNode[], enumerations: Enumeration[]): void {
  for (const node of allNodes(tree)) {
    const enumeration = enumerations.find(({ id }) => id === node.child_enum)
    if (enumeration) bind(node, enumeration)
  }
}

export function setHeaders(tree: ClassNode[]): void {
  for (const node of allNodes(tree)) node.header = node === tree[0] ? 'root' : node.isClass ? 'leaf' : 'child'
}
