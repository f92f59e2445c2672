import { date } from 'quasar'
import type { Query } from '@/api/services'
import { dateOf } from '@/mixins/DateMixin'

/** What the list of assignments is narrowed to. */
export interface AssignmentFilter {
  assignmentName: string
  /** Calendar days on which they were created; "" for none. */
  fromDate: string
  toDate: string
  selectedTeacher: string[]
  /** Ids of classes. */
  ticked: string[]
}

export const noFilter = (): AssignmentFilter => ({
  assignmentName: '',
  fromDate: '',
  toDate: '',
  selectedTeacher: [],
  ticked: [],
})

/** Whose assignments somebody finds is for the server to say: this only narrows them. */
export function queryOf({ assignmentName, fromDate, toDate, selectedTeacher, ticked }: AssignmentFilter): Query {
  const name = assignmentName.trim()
  const dayAfter = toDate ? date.addToDate(dateOf(toDate), { days: 1 }) : undefined
  return {
    ...(name && { assignmentName: { $iLike: `%${name}%` } }),
    ...(fromDate && { createdAt: { $gte: dateOf(fromDate), $lte: dayAfter } }),
    ...(selectedTeacher.length && { created_by: selectedTeacher }),
    ...(ticked.length && { class: { $in: ticked } }),
    $sort: { createdAt: -1 },
  }
}
