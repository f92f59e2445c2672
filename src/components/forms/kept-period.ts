import { storage, type StorageKey } from '@/store/storage'
import { type Period, type PeriodDays, thisMonth } from './period'

/** A report's period in the browser's storage, so that a reload or the way back finds it again. */
export function keptPeriod(...keys: [kind: StorageKey, month: StorageKey, start: StorageKey, end: StorageKey]) {
  const [kind, month, start, end] = keys
  return {
    read(): Period | undefined {
      const filterOpt = storage.get(kind)
      if (filterOpt === 'month') return { ...thisMonth(), month: Number(storage.get(month)) }
      const [from, to] = [storage.get(start), storage.get(end)]
      return filterOpt === 'dateRange' && from && to ? { ...thisMonth(), filterOpt, from, to } : undefined
    },
    keep(period: Period, days: PeriodDays): void {
      storage.set(kind, period.filterOpt)
      storage.set(month, period.month)
      storage.set(start, days.start)
      storage.set(end, days.end)
    },
    forget: () => storage.remove(...keys),
  }
}
