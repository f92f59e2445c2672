import type { ClassLabel } from '@records/school/class-hierarchy'
import type { LearnerUsageRow } from '@records/work/report-rows'
import { type Period, type PeriodDays, thisMonth } from '@/components/forms/period'
import { storage } from '@/store/storage'

/** Hands a learner and the days to the report of one learner, and keeps the choice for the way back. */
export function keepChoice(chosen: ClassLabel, period: Period, days: PeriodDays, learner: LearnerUsageRow): void {
  storage.set('selectedClass', chosen.value)
  storage.set('selectedClassName', chosen.label)
  storage.set('filterOpt', period.filterOpt)
  storage.set('month', period.month)
  storage.set('startDate1', days.start)
  storage.set('endDate1', days.end)

  storage.set('name', learner.name)
  storage.set('uid', learner.uid)
  storage.set('startDate', days.start)
  storage.set('endDate', days.end)
}

export function keptChoice(): { chosen?: ClassLabel; period: Period } {
  const value = storage.get('selectedClass')
  if (!value) return { period: thisMonth() }
  const range = {
    filterOpt: 'dateRange',
    from: storage.get('startDate1') ?? '',
    to: storage.get('endDate1') ?? '',
  } as const
  return {
    chosen: { value, label: storage.get('selectedClassName') ?? '' },
    period: {
      ...thisMonth(),
      ...(storage.get('filterOpt') === 'month' ? { month: Number(storage.get('month')) } : range),
    },
  }
}

export const forgetChoice = () =>
  storage.remove('selectedClass', 'selectedClassName', 'filterOpt', 'month', 'startDate1', 'endDate1')
