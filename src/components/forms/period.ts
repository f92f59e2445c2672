import { calendarDay, dateOf } from '@/mixins/DateMixin'

/** What the period filter holds: a month of this year, or two days. */
export interface Period {
  filterOpt: 'month' | 'dateRange'
  /** 0 is January. */
  month: number
  /** Calendar days; "" until they are picked. */
  from: string
  to: string
}

export const thisMonth = (now = new Date()): Period => ({ filterOpt: 'month', month: now.getMonth(), from: '', to: '' })

export interface PeriodDays {
  /** The first and the last day, as they are shown. */
  start: string
  end: string
  /** The same for the server. */
  sent: { from: Date | string; to: Date | string }
}

/**
 * Undefined while a range lacks one of its days. The server tells the two kinds apart by their form: a range travels as
 * its days, a month as the end of its first day and the end of its last.
 */
export function daysOf({ filterOpt, month, from, to }: Period, now = new Date()): PeriodDays | undefined {
  if (filterOpt === 'dateRange') return from && to ? { start: from, end: to, sent: { from, to } } : undefined
  const day = (monthsLater: number, number: number) => new Date(now.getFullYear(), month + monthsLater, number)
  return { start: calendarDay(day(0, 1)), end: calendarDay(day(1, 0)), sent: { from: day(0, 2), to: day(1, 1) } }
}

/** The month of a day pressed in a calendar, as a range: it may lie in another year than the filter's months do. */
export function monthAround(day: string, now = new Date()): Period {
  const [year, month] = [dateOf(day).getFullYear(), dateOf(day).getMonth()]
  const [from, to] = [new Date(year, month, 1), new Date(year, month + 1, 0)]
  return {
    filterOpt: 'dateRange',
    month: Math.min(month, thisMonth(now).month),
    from: calendarDay(from),
    to: calendarDay(to < now ? to : now),
  }
}

/** The same without the days that are still to come. */
export function daysUntilNow(period: Period, now = new Date()): PeriodDays | undefined {
  const days = daysOf(period, now)
  if (!days || dateOf(days.sent.to) <= now) return days
  return { ...days, end: calendarDay(now), sent: { ...days.sent, to: now } }
}
