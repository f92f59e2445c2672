import { BadRequest } from '@feathersjs/errors'
import { allOf, type Sql, sql } from '../database/sql'

/** Days of the school's calendar, `YYYY-MM-DD`, both included. Without one, the period has no bound on that side. */
export interface Period {
  first?: string
  last?: string
  timeZone: string
}

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec']
const HALF_A_DAY = 12 * 3_600_000
const QUARTER_HOUR = 15 * 60_000

/**
 * Picked days come as 2019-03-05 or 05-Mar-19. A month comes as two instants: the midnight after its first day, and the
 * midnight after its last or the present time. Noon before such a midnight is the day meant, wherever the reader sits.
 */
export function periodOf(from: unknown, to: unknown, timeZone: string): Period {
  const { format } = new Intl.DateTimeFormat('sv-SE', { timeZone })

  function dayOf(sent: unknown, isMidnight: (instant: number) => boolean): string | undefined {
    if (!sent) return undefined
    const text = String(sent).replace(/^(\d\d)-(\w{3})-(\d\d)$/, (_whole, day, month, year) =>
      [`20${year}`, String(MONTHS.indexOf(month) + 1).padStart(2, '0'), day].join('-'),
    )
    const instant = Date.parse(text)
    if (!/^\d{4}-\d\d-\d\d(T|$)/.test(text) || Number.isNaN(instant)) throw new BadRequest(`${text} is no date`)
    return text.includes('T') ? format(isMidnight(instant) ? instant - HALF_A_DAY : instant) : text
  }

  return { first: dayOf(from, () => true), last: dayOf(to, (instant) => instant % QUARTER_HOUR === 0), timeZone }
}

/** Whether the time from one instant to another reaches into the period. */
export function touches({ first, last, timeZone }: Period, begin: Sql, end = begin): Sql {
  return allOf([
    ...(first ? [sql`${end} >= ${first}::date::timestamp AT TIME ZONE ${timeZone}`] : []),
    ...(last ? [sql`${begin} < (${last}::date + 1)::timestamp AT TIME ZONE ${timeZone}`] : []),
  ])
}

/** Whether a day lies in the period. */
export const holds = ({ first = '-infinity', last = 'infinity' }: Period, day: Sql) =>
  sql`${day} BETWEEN ${first}::date AND ${last}::date`
