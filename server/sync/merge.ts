import { isDeepStrictEqual } from 'node:util'
import type { SiteConfig } from '@records/school/site-config'
import { joinedPages } from '@records/work/book-pages'
import type { AttemptOutcome, BookOutcome } from '@records/work/user-log'

/**
 * When the parts of a record last changed, in milliseconds. "learners/learners/<uid>" says when this learner was added
 * or removed, "learners/learners/" when the order changed, and "" speaks for all that is not named. A trigger keeps the
 * times, and they only grow: a copy never replaces what was made from it, whatever the clocks say.
 */
export type Times = Record<string, number>

/** A record as it travels: without its number, its school and `is_synced`. */
export interface Row {
  createdAt: string
  updatedAt: string
  /** Null while the record is as it was made: all of it counts as changed at `updatedAt`. */
  changed_at?: Times | null
  [column: string]: unknown
}

/** A record that both servers have. */
export interface Meeting {
  ours: Row
  theirs: Row
  /** We are the hosted server. */
  hosted: boolean
}

/** How the parts of a kind of record go together, by their paths. */
export interface Parts {
  /** Groups that are valid only together. */
  together?: string[][]
  /** What is there for good: a yes, or each member of a list. */
  lasting?: string[]
}

/**
 * The rule: a change wins only for what it has changed, and where both sides have changed the same, the later one wins.
 * Both servers come to the same result, whoever is first.
 */
export function mergeRecords({ ours, theirs, hosted }: Meeting, parts: Parts = {}): Row {
  const [here, there] = [timesOf(ours), timesOf(theirs)]
  // Where the times are equal, as those of seeds are, the school's own server wins.
  const merged: Row = {
    ...mergeColumns({ ours, here, theirs, there, winsTies: hosted ? 'theirs' : 'ours' }, parts),
    createdAt: ours.createdAt < theirs.createdAt ? ours.createdAt : theirs.createdAt,
    updatedAt: ours.updatedAt > theirs.updatedAt ? ours.updatedAt : theirs.updatedAt,
  }
  if (ours.changed_at || theirs.changed_at) merged.changed_at = laterTimes(here, there)
  return merged
}

/** The same for what somebody has changed on this server, in a form that was opened before others changed the record. */
export function withChanges(stored: Columns, sent: Columns, changedParts: string[]): Columns {
  const ours = Object.fromEntries(Object.keys(sent).map((name) => [name, stored[name]]))
  const there = Object.fromEntries(changedParts.map((part) => [part, 1]))
  return mergeColumns({ ours, here: {}, theirs: sent, there, winsTies: 'ours' })
}

type Columns = Record<string, unknown>

interface Sides {
  ours: Columns
  here: Times
  theirs: Columns
  there: Times
  winsTies: 'ours' | 'theirs'
}

function mergeColumns({ ours, here, theirs, there, winsTies }: Sides, { together = [], lasting = [] }: Parts = {}) {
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

const timesOf = ({ changed_at, updatedAt }: Row): Times => changed_at ?? { '': Date.parse(updatedAt) }

const isWithin = (path: string, whole: string) => path === whole || path.startsWith(`${whole}/`)

/** The last change of a part as a whole, or of something that it belongs to. */
function changeAround(times: Times, path: string): number {
  const known = Object.keys(times).filter((part) => part && isWithin(path, part))
  return Math.max(...(known.length ? known : ['']).map((part) => times[part] ?? 0))
}

function lastChange(times: Times, path: string): number {
  const inside = Object.keys(times).filter((part) => isWithin(part, path))
  return Math.max(changeAround(times, path), ...inside.map((part) => times[part] ?? 0))
}

const laterTimes = (here: Times, there: Times): Times =>
  Object.fromEntries(
    Object.keys({ ...here, ...there }).map((part) => [
      part,
      Math.max(changeAround(here, part), changeAround(there, part)),
    ]),
  )

/** Of an object its entries, of a list its members; a missing one has none. The trigger goes by the same names. */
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

/** An exam that either side has opened for free work stays free: else it would lose all visits but the first. */
export function mergeAssignments(meeting: Meeting, parts: Parts): Row {
  const [free, alsoFree] = [meeting.ours, meeting.theirs].filter(({ isexam }) => !isexam)
  if (!free || alsoFree) return mergeRecords(meeting, parts)
  const { isexam, estimated_time, defaults } = free
  const merged = mergeRecords(meeting, { ...parts, together: [['commences', 'expiries']] })
  return { ...merged, isexam, estimated_time, defaults }
}

/** Nothing replaces a completed evaluation but another one; a book that was merely closed has none. */
export function mergeLogs(meeting: Meeting): Row {
  const { ours, theirs } = meeting
  if (ours.verb === 'readBook' && theirs.verb === 'readBook') return withAllPages(mergeRecords(meeting), ours, theirs)
  const merged = mergeRecords(meeting, { together: [['outcome']] })
  const lead = progressOf(theirs) - progressOf(ours)
  return lead ? { ...merged, outcome: (lead > 0 ? theirs : ours).outcome } : merged
}

/** Each server may have begun a log of its own, with pages that are empty there. */
const withAllPages = (merged: Row, ...logs: Row[]): Row => ({
  ...merged,
  outcome: logs.reduce(
    (outcome, log) => joinedPages(outcome, log.outcome as BookOutcome),
    merged.outcome as BookOutcome,
  ),
})

function progressOf({ outcome }: Row): number {
  const { isEvaluated, teacherEval } = (outcome ?? {}) as Partial<AttemptOutcome>
  if (isEvaluated !== 'complete') return 0
  return teacherEval ? 2 : 1
}

/** Who the school is and what its file says of partner, products and synchronisation, each server knows for itself. */
export function withOwnSiteConfig(theirs: Row, ours: Row): Row {
  if (ours.keyid !== 'site_config') return theirs
  const { uuid, products, partnerInfo, customer } = ours.keydata as SiteConfig
  const { partnerInfo: _theirPartner, ...sent } = theirs.keydata as SiteConfig
  const { customer_uuid, licenceAlias, syncData } = customer
  const { syncData: _theirSyncData, ...sentCustomer } = sent.customer
  const ownCustomer = { ...sentCustomer, customer_uuid, licenceAlias, ...(syncData && { syncData }) }
  const own = { uuid, products, customer: ownCustomer }
  return { ...theirs, keydata: { ...sent, ...own, ...(partnerInfo && { partnerInfo }) } }
}
