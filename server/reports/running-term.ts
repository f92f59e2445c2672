import type { AcademicTerm } from '@records/school/def-record'
import type { Caller } from '../access/caller'
import type { Store } from '../access/site-server'
import { readDefinitions } from '../school/stored-definitions'
import type { Period } from './period'

/** What a report is about that names no period: everything since the running term began. */
export async function runningTerm({ database, settings }: Store, { site_uuid }: Caller): Promise<Period> {
  const { timeZone } = settings
  const { academicTerm } = await readDefinitions(database, site_uuid)
  const today = new Intl.DateTimeFormat('sv-SE', { timeZone }).format(new Date())
  return { first: beginOfTerm(academicTerm ?? [], today), timeZone }
}

/** A term goes on until the next one's first day, even when it is over. One without a start date has always run. */
export const beginOfTerm = (terms: Pick<AcademicTerm, 'start_date'>[], today: string): string | undefined =>
  terms.filter(({ start_date }) => start_date <= today).at(-1)?.start_date || undefined
