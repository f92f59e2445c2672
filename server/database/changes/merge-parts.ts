import { isDeepStrictEqual } from 'node:util'

/**
 * When the parts of a record last changed, in milliseconds. "learners/learners/<uid>" says when this learner was added
 * or removed, "learners/learners/" when the order changed, and "" speaks for all that is not named. The trigger in
 * time-changes.ts keeps the times, and they only grow: a copy never replaces what was made from it, whatever the clocks
 * say.
 */
export type Times = Record<string, number>

/** How the parts of a kind of record go together, by their paths. */
export interface Parts {
  /** Groups that are valid only together. */
  together?: string[][]
  /** What is there for good: a yes, or each member of a list. */
  lasting?: string[]
}

export type Columns = Record<string, unknown>

interface Sides {
  ours: Columns
  here: Times
  theirs: Columns
  there: Times
  winsTies: 'ours' | 'theirs'
}

/** A change wins only for what it has changed, and where both sides have changed the same, the later one wins. */
export function mergeParts(
  { ours, here, theirs, there, winsTies }: Sides,
  { together = [], lasting = [] }: Parts = {},
) {
  function isTheirs(path: string): boolean {
    const group = together.find((paths) => paths.includes(path)) ?? [path]
    const [our, their] = [here, there].map((times) => Math.max(...group.map((part) => lastChange(times, part))))
    return their === our ? winsTies === 'theirs' : Number(their) > Number(our)
  }

  function merge(path: string, our: unknown, their: unknown): unknown {
    if (isDeepStrictEqual(our, their)) return our
    const isLasting = lasting.includes(path)
    if (isLasting && typeof our === 'boolean') return our || their
    const [ourParts, theirParts] = [partsOf(our), partsOf(their)]
    if (!ourParts || !theirParts || together.some((paths) => paths.includes(path))) return isTheirs(path) ? their : our

    const [first, second] = isTheirs(`${path}/`) ? [theirParts, ourParts] : [ourParts, theirParts]
    const isList = Array.isArray(our ?? their)
    const parts = [...new Set([...first.keys(), ...second.keys()])].flatMap((name): [string, unknown][] => {
      const part = `${path}/${name}`
      const [mine, yours] = [ourParts.get(name), theirParts.get(name)]
      const isMissing = !ourParts.has(name) || !theirParts.has(name)
      if (!isList || !(isMissing || isWhole(mine))) {
        const merged = merge(part, mine, yours)
        return merged === undefined ? [] : [[name, merged]]
      }
      const winner = isTheirs(part) ? theirParts : ourParts
      return winner.has(name) || isLasting ? [[name, winner.get(name) ?? mine ?? yours]] : []
    })
    if (!parts.length && (our === null || their === null)) return null
    if (!parts.length && (our === undefined || their === undefined)) return undefined
    return isList ? parts.map(([, member]) => member) : Object.fromEntries(parts)
  }

  return Object.fromEntries(Object.keys(ours).map((name) => [name, merge(name, ours[name], theirs[name])]))
}

const isWithin = (path: string, whole: string) => path === whole || path.startsWith(`${whole}/`)

/** The last change of a part as a whole, or of something that it belongs to. */
function changeAround(times: Times, path: string): number {
  const known = Object.keys(times).filter((part) => part && isWithin(path, part))
  return Math.max(...(known.length ? known : ['']).map((part) => times[part] ?? 0))
}

export function lastChange(times: Times, path: string): number {
  const inside = Object.keys(times).filter((part) => isWithin(part, path))
  return Math.max(changeAround(times, path), ...inside.map((part) => times[part] ?? 0))
}

export const laterTimes = (here: Times, there: Times): Times =>
  Object.fromEntries(
    Object.keys({ ...here, ...there }).map((part) => [
      part,
      Math.max(changeAround(here, part), changeAround(there, part)),
    ]),
  )

/** Of an object its entries, of a list its members; a missing one has none. `parts_of` in time-changes.ts goes by the same names. */
function partsOf(value: unknown): Map<string, unknown> | undefined {
  if (value === null || value === undefined) return new Map()
  if (typeof value !== 'object') return undefined
  if (!Array.isArray(value)) return new Map(Object.entries(value))
  return new Map(value.map((member, place) => [nameOf(member) || String(place), member]))
}

function nameOf(member: unknown): string | undefined {
  if (typeof member === 'string') return member
  const { id, uid, uuid, productId, key } = (member ?? {}) as Record<string, string | undefined>
  return id || uid || uuid || productId || key
}

/** A member of a list is one thing, but a class has others below it. */
const isWhole = (member: unknown) => !(member as { children?: unknown } | null)?.children
