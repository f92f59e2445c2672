import { app } from '@/api/server-client'
import type { PeriodDays } from '@/components/forms/period'

/** How long each of these trainers worked in these days, and on what. */
export function findTrainerTimes(uids: string[], days?: PeriodDays) {
  const query = { user_uid: uids, fromDate: days?.sent.from, toDate: days?.sent.to }
  return app.service('teacher-reports').find({ query: { ...query, reportType: 'teacherWise' } })
}
