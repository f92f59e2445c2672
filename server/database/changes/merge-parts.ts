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
  const record: Place = { path: '', here: changesIn(here), there: changesIn(there) }

  function isTheirs(place: Place): boolean {
    const group = together.find((paths) => paths.includes(place.path))?.map((path) => placeIn(record, path)) ?? [place]
    const our = Math.max(...group.map((part) => latestOf(part.here)))
    const their = Math.max(...group.map((part) => latestOf(part.there)))
    return their === our ? winsTies === 'theirs' : their > our
  }

  function merge(place: Place, our: unknown, their: unknown): unknown {
    if (isDeepStrictEqual(our, their)) return our
    const isLasting = lasting.includes(place.path)
    if (isLasting && typeof our === 'boolean') return our || their
    const [ourParts, theirParts] = [partsOf(our), partsOf(their)]
    const isOne = !ourParts || !theirParts || together.some((paths) => paths.includes(place.path))
    if (isOne) return isTheirs(place) ? their : our

    const [first, second] = isTheirs(placeIn(place, '')) ? [theirParts, ourParts] : [ourParts, theirParts]
    const isList = Array.isArray(our ?? their)
    const parts = [...new Set([...first.keys(), ...second.keys()])].flatMap((name): [string, unknown][] => {
      const part = placeIn(place, name)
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

  return Object.fromEntries(
    Object.keys(ours).map((name) => [name, merge(placeIn(record, name), ours[name], theirs[name])]),
  )
}

/** Where a part stands, and what is known there of its changes on both sides. */
interface Place {
  path: string
  here: Changes
  there: Changes
}

const placeIn = ({ path, here, there }: Place, name: string): Place => ({
  path: path ? `${path}/${name}` : name,
  here: changesOf(here, name),
  there: changesOf(there, name),
})

/** Twice as many as a record can have. What another server names below them counts to what it belongs to. */
const MOST_LEVELS = 200

/** Times by the single names in their paths: a part is found without a look at all the others. */
interface TimeTree {
  at?: number
  /** Of this part and all inside it. */
  latest: number
  inside: Map<string, TimeTree>
}

interface Changes {
  /** Speaks for all that is not named. */
  ofRest: number
  /** The last change of the part as a whole, or of something that it belongs to. */
  around?: number
  /** Missing where neither the part nor anything inside it is named. */
  tree?: TimeTree
}

function changesIn(times: Times): Changes {
  const tree: TimeTree = { latest: 0, inside: new Map() }
  for (const [path, at] of Object.entries(times)) {
    if (!path) continue
    let part = tree
    for (const name of path.split('/', MOST_LEVELS)) {
      const inner = part.inside.get(name) ?? { latest: 0, inside: new Map() }
      part.inside.set(name, inner)
      inner.latest = Math.max(inner.latest, at)
      part = inner
    }
    part.at = Math.max(part.at ?? 0, at)
  }
  return { ofRest: times[''] ?? 0, tree }
}

/** A name may have a "/" of its own. */
function changesOf(whole: Changes, name: string): Changes {
  if (!whole.tree) return whole
  const part = { ...whole }
  for (const one of name.split('/')) {
    part.tree = part.tree?.inside.get(one)
    if (part.tree?.at !== undefined) part.around = Math.max(part.around ?? 0, part.tree.at)
  }
  return part
}

const changeAround = ({ ofRest, around = ofRest }: Changes) => around

const latestOf = (changes: Changes) => Math.max(changeAround(changes), changes.tree?.latest ?? 0)

export const lastChange = (times: Times, path: string) => latestOf(changesOf(changesIn(times), path))

export function laterTimes(here: Times, there: Times): Times {
  const sides = [changesIn(here), changesIn(there)]
  const latest = (path: string) => Math.max(...sides.map((side) => changeAround(path ? changesOf(side, path) : side)))
  return Object.fromEntries(Object.keys({ ...here, ...there }).map((path) => [path, latest(path)]))
}

/** Of an object its entries, of a list its members; a missing one has none. `named_parts` in time-changes.ts goes by the same names. */
function partsOf(value: unknown): Map<string, unknown> | undefined {
  if (value === null || value === undefined) return new Map()
  if (typeof value !== 'object') return undefined
  if (!Array.isArray(value)) return new Map(Object.entries(value))
  return new Map(value.map((member, place) => [String(nameOf(member) || place), member]))
}

function nameOf(member: unknown): unknown {
  if (typeof member === 'string') return member
  const { id, uid, uuid, productId, key } = (member ?? {}) as Record<string, unknown>
  return id || uid || uuid || productId || key
}

/** A member of a list is one thing, but a class has others below it. */
const isWhole = (member: unknown) => !(member as { children?: unknown } | null)?.children
