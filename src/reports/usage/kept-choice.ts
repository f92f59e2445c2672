/*
 * Keeps the class and period of a usage report in storage, so that the report can be left for a
 * single learner and found again with the same choice.
 */
import type { ClassLabel } from '@records/school/class-hierarchy'
import type { LearnerUsageRow } from '@records/work/report-rows'
import { keptPeriod } from '@/components/forms/kept-period'
import { type Period, type PeriodDays, thisMonth } from '@/components/forms/period'
import { storage } from '@/store/storage'

const usagePeriod = keptPeriod('filterOpt', 'month', 'startDate1', 'endDate1')

/** Hands a learner and the days to the report of one learner, and keeps the choice for the way back. */
export function keepChoice(chosen: ClassLabel, period: Period, days: PeriodDays, learner: LearnerUsageRow): void {
  storage.set('selectedClass', chosen.value)
  storage.set('selectedClassName', chosen.label)
  usagePeriod.keep(period, days)

  // These four are for the other report; `keptChoice` does not read them and `forgetChoice` leaves
  // them in place.
  storage.set('name', learner.name)
  storage.set('uid', learner.uid)
  storage.set('startDate', days.start)
  storage.set('endDate', days.end)
}

export function keptChoice(): { chosen?: ClassLabel; period: Period } {
  const value = storage.get('selectedClass')
  // The class decides whether there is a choice at all: without one, a period that is still kept
  // is passed over.
  if (!value) return { period: thisMonth() }
  return {
    chosen: { value, label: storage.get('selectedClassName') ?? '' },
    period: usagePeriod.read() ?? thisMonth(),
  }
}

export function forgetChoice(): void {
  storage.remove('selectedClass', 'selectedClassName')
  usagePeriod.forget()
}
