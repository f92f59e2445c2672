import type { SiteConfig } from '@records/school/site-config'
import type { AttemptOutcome } from '@records/work/user-log'
import { SEED_TIME } from './seeds'

/** A record as it travels: without its number, its school and `is_synced`. */
export type Row = { updatedAt: string; [column: string]: unknown }

/** A record that both servers have. */
export interface Meeting {
  ours: Row
  theirs: Row
  /** Ours has not changed since it last travelled. */
  isSynced: boolean
  /** We are the hosted server. */
  hosted: boolean
}

/** Where the times are equal, as those of seeds are, the school's own server wins. */
const isLater = (theirs: unknown, ours: unknown, hosted: boolean) =>
  theirs === ours ? hosted : String(theirs ?? '') > String(ours ?? '')

/** The rule: the later change wins. Clocks may be wrong, so they count only where both sides have changed. */
export function laterChange({ ours, theirs, isSynced, hosted }: Meeting): Row {
  const onlyTheyChanged = isSynced && theirs.updatedAt !== SEED_TIME
  return onlyTheyChanged || isLater(theirs.updatedAt, ours.updatedAt, hosted) ? theirs : ours
}

/** Nothing replaces a completed evaluation but another one; a book that was merely closed has none. */
export function mergeLogs(meeting: Meeting): Row {
  const { ours, theirs } = meeting
  const lead = progressOf(theirs) - progressOf(ours)
  if (!lead) return laterChange(meeting)
  return lead > 0 ? theirs : ours
}

function progressOf({ outcome }: Row): number {
  const { isEvaluated, teacherEval } = (outcome ?? {}) as Partial<AttemptOutcome>
  if (isEvaluated !== 'complete') return 0
  return teacherEval ? 2 : 1
}

/** Every sign-in changes the account. So these parts go by times of their own, which a trigger keeps. */
export const accountParts = {
  credentials_at: ['username', 'password', 'passcode'],
  status_at: ['status'],
  answers_at: ['password_recovery', 'recovery_answers'],
}

export function mergeAccounts(meeting: Meeting): Row {
  const { ours, theirs, hosted } = meeting
  const merged = { ...laterChange(meeting) }
  for (const [time, columns] of Object.entries(accountParts)) {
    const winner = isLater(theirs[time], ours[time], hosted) ? theirs : ours
    for (const name of [time, ...columns]) merged[name] = winner[name]
  }
  return merged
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
