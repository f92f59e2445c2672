import { minutesDotSeconds } from '@records/durations'
import type { TrainerTimes } from '@records/work/report-rows'
import type { Cell } from '@/mixins/files'

/** The kinds of a trainer's work, in the order in which they are shown. */
export const ACTIVITIES = [
  { label: 'Presentation', short: 'Pres.', time: 'courseTime', name: 'courseData' },
  { label: 'Task', short: 'Task', time: 'taskTime', name: 'taskData' },
  { label: 'Assignment', short: 'Assi.', time: 'assiTime', name: 'assiData' },
  { label: 'Evaluation', short: 'Eval.', time: 'evalTime', name: 'evalData' },
] as const

/** Small enough for the four kinds in one line on a phone. */
export const SMALL_LEGEND = { itemWidth: 10, itemHeight: 10, itemGap: 6, padding: [3, 0], textStyle: { fontSize: 11 } }

export type NamedTimes = TrainerTimes & { label: string }

export const minutesOf = (trainer: TrainerTimes) => ACTIVITIES.map(({ time }) => minutesDotSeconds(trainer[time]))

/** The values of a chart of these trainers. */
export const minutesTable = (trainers: NamedTimes[]): Cell[][] => [
  ['Name', ...ACTIVITIES.map(({ label }) => label)],
  ...trainers.map((trainer) => [trainer.label, ...minutesOf(trainer).map((minutes) => minutes.toFixed(2))]),
]
