import type { ClassNode, Enumeration } from './def-record'

/** A class (division) and the name that the school knows it by. */
export interface ClassLabel {
  value: string
  label: string
}

/**
 * Every class below these nodes, in the order of the tree. Screens write "IV-B", CSV files "IV->B": the names on the way
 * down to the class. Start with the school's children, since the school itself is in no label.
 */
export function classLabels(nodes: ClassNode[], joint: '-' | '->' = '-', above = ''): ClassLabel[] {
  return nodes.flatMap((node) => {
    const label = `${above}${node.value}`
    return node.isClass ? [{ value: node.id, label }] : classLabels(node.children, joint, label + joint)
  })
}

export const classIds = (nodes: ClassNode[]): string[] => classLabels(nodes).map(({ value }) => value)

/** Whether a node lies below another. Ids have tails of any length, so one sibling's id may begin with the other's. */
function isBelow(id: string, ancestorId: string): boolean {
  return id.startsWith(`${ancestorId}_`)
}

/** The nodes from the top of the tree down to the one with this id; empty when the tree does not have it (any more). */
export function wayTo(id: string, nodes: ClassNode[]): ClassNode[] {
  for (const node of nodes) {
    if (node.id === id) return [node]
    const way = isBelow(id, node.id) ? wayTo(id, node.children) : []
    if (way.length) return [node, ...way]
  }
  return []
}

/** A class by the names of its standard and its division. */
export interface ClassRef {
  id: string
  stdCls: string
  stdDiv: string
}

/**
 * The last name on a way is the division's, and all above it are the standard's: "XI-Science" and "A". A single one is a
 * standard's.
 */
export function standardAndDivision(way: ClassNode[]): (string | undefined)[] {
  const names = way.map(({ value }) => String(value))
  return names.length > 1 ? [names.slice(0, -1).join('-'), names.at(-1)] : names
}

/** The names are empty for a class that the tree does not have (any more). */
export function classRefOf(id: string, nodes: ClassNode[]): ClassRef {
  const way = wayTo(id, nodes)
  // The school's own name stands in for a standard's only where there is none.
  const [stdCls = '', stdDiv = ''] = standardAndDivision(way.length > 2 ? way.slice(1) : way)
  return { id, stdCls, stdDiv }
}

/** Some letters and digits, for an id. */
export const randomTail = (randomNumber = Math.random): string => randomNumber().toString(36).slice(7)

/** An id for a new child of this node. */
export function newChildId(parent: ClassNode, randomNumber = Math.random): string {
  const taken = parent.children.map(({ id }) => id)
  for (;;) {
    const tail = randomTail(randomNumber)
    const id = `${parent.id}_${tail}`
    if (tail && !taken.includes(id)) return id
  }
}

/** What an enumeration calls the child at this position, counted from 1; past its end children have numbers. */
export function childName(position: number, enumeration?: Enumeration): string | number {
  return enumeration?.data[position - 1] ?? position
}

/**
 * What a new child is called: by the first name after its last sibling's that no sibling has. Past the end of the
 * enumeration it gets a number that is free.
 */
export function nextChildName(siblings: ClassNode[], enumeration?: Enumeration): string | number {
  const taken = siblings.map(({ value }) => String(value))
  const names = enumeration?.data ?? []
  const last = taken.at(-1) ?? ''
  // A number that the enumeration still has a name for was given before the children were named from it.
  const before = names.indexOf(last) + 1 || (Number(last) > names.length ? Number(last) : 0)
  const free = names.slice(before).find((name) => !taken.includes(name))
  if (free !== undefined) return free
  let number = Math.max(before, names.length, siblings.length) + 1
  while (taken.includes(String(number))) number++
  return number
}
