import { SECURITY_QUESTIONS } from '@records/people/security-questions'
import type { SiteConfig } from '@records/school/site-config'
import { joinedPages } from '@records/work/book-pages'
import type { AttemptOutcome, BookOutcome } from '@records/work/user-log'
import { columnsFor } from '../access/secrets/security-answers'
import { lastChange, laterTimes, mergeParts, type Parts, type Times } from '../database/changes/merge-parts'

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

/** Part by part, the later change wins. Both servers come to the same result, whoever is first. */
export function mergeRecords({ ours, theirs, hosted }: Meeting, parts: Parts = {}): Row {
  const [here, there] = [timesOf(ours), timesOf(theirs)]
  // Where the times are equal, as those of seeds are, the school's own server wins.
  const merged: Row = {
    ...mergeParts({ ours, here, theirs, there, winsTies: hosted ? 'theirs' : 'ours' }, parts),
    createdAt: ours.createdAt < theirs.createdAt ? ours.createdAt : theirs.createdAt,
    updatedAt: ours.updatedAt > theirs.updatedAt ? ours.updatedAt : theirs.updatedAt,
  }
  if (ours.changed_at || theirs.changed_at) merged.changed_at = laterTimes(here, there)
  return merged
}

const timesOf = ({ changed_at, updatedAt }: Row): Times => changed_at ?? { '': Date.parse(updatedAt) }

/** Each security question is answered for itself. */
export function mergeAccounts(meeting: Meeting, parts: Parts): Row {
  const { ours, theirs, hosted } = meeting
  const answers = SECURITY_QUESTIONS.map((_, place) => {
    const [our, their] = [answerIn(ours, place), answerIn(theirs, place)]
    const isTheirs = their.at === our.at ? hosted : their.at > our.at
    return isTheirs ? their.hash : our.hash
  })
  return { ...mergeRecords(meeting, parts), ...columnsFor(answers) }
}

/** The times name an answer by its hash, and by its place when it comes or goes. */
function answerIn(account: Row, place: number) {
  const hash = (account.recovery_answers as (string | null)[] | null)?.[place] ?? null
  const named = [`password_recovery/${place}`, `recovery_answers/${hash ?? place}`]
  return { hash, at: Math.max(...named.map((part) => lastChange(timesOf(account), part))) }
}

/**
 * An exam that either side has opened for free work stays free: else it would lose all sittings but the first. Only an
 * exam's time has to fit between its begin and its end.
 */
export function mergeAssignments(meeting: Meeting, parts: Parts): Row {
  const [free, alsoFree] = [meeting.ours, meeting.theirs].filter(({ isexam }) => !isexam)
  if (!free) return mergeRecords(meeting, parts)
  const merged = mergeRecords(meeting, { ...parts, together: [['commences', 'expiries'], ['defaults']] })
  const { isexam, estimated_time, defaults } = free
  return alsoFree ? merged : { ...merged, isexam, estimated_time, defaults }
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
