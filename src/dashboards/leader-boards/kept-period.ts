/*
 * Keeps the chosen period of two boards in the browser's storage, each board under four keys of
 * its own. keep writes the kind, the month and the days from daysUntilNow; read rebuilds a period
 * from them on top of thisMonth().
 */
import { daysOf, type Period, thisMonth, untilNow } from '@/components/forms/period'
import { storage, type StorageKey } from '@/store/storage'

/** A board's period in the browser's storage, so that a reload finds it again. */
function keptPeriod(...keys: [kind: StorageKey, month: StorageKey, start: StorageKey, end: StorageKey]) {
  const [kind, month, start, end] = keys
  return {
    read(): Period | undefined {
      const filterOpt = storage.get(kind)
      if (filterOpt === 'month') return { ...thisMonth(), month: Number(storage.get(month)) }
      const [from, to] = [storage.get(start), storage.get(end)]
      // A date range needs both ends. With one of them missing, or with any other kind, the answer
      // is undefined.
      return filterOpt === 'dateRange' && from && to ? { ...thisMonth(), filterOpt, from, to } : undefined
    },
    keep(period: Period): void {
      const days = daysUntilNow(period)
      storage.set(kind, period.filterOpt)
      storage.set(month, period.month)
      // Without days an empty string is written, which read takes as a missing end.
      storage.set(start, days?.start ?? '')
      storage.set(end, days?.end ?? '')
    },
    forget: () => storage.remove(...keys),
  }
}

export const trainersPeriod = keptPeriod('filterOpt1', 'month1', 'startDate11', 'endDate11')
export const learnersPeriod = keptPeriod('filterOpt11', 'month11', 'startDate111', 'endDate111')

export function daysUntilNow(period: Period | undefined) {
  const days = period && daysOf(period)
  return days && untilNow(days)
}
