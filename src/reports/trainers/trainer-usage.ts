import { hoursMinutesSecondsText, minutesDotSeconds } from '@records/durations'
import { firstAndLastName } from '@records/full-name'
import type { TrainerTimes, UsageTotals } from '@records/report-rows'
import type { ChartOption } from '@/components/charts/echarts'
import { type Period, type PeriodDays, thisMonth } from '@/components/forms/period'
import { calendarDay, dateOf } from '@/mixins/DateMixin'
import type { Cell } from '@/mixins/files'

/** The kinds of a trainer's work, in the order in which they are shown. */
export const ACTIVITIES = [
  { label: 'Presentation', short: 'Pres.', time: 'courseTime', name: 'courseData' },
  { label: 'Task', short: 'Task', time: 'taskTime', name: 'taskData' },
  { label: 'Assignment', short: 'Assi.', time: 'assiTime', name: 'assiData' },
  { label: 'Evaluation', short: 'Eval.', time: 'evalTime', name: 'evalData' },
] as const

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

export function untilNow(days: PeriodDays, now = new Date()): PeriodDays {
  return dateOf(days.sent.to) > now ? { ...days, end: calendarDay(now), sent: { ...days.sent, to: now } } : days
}

type Named = TrainerTimes & { label: string }

/** One trainer's work as slices of a ring, or a bar for each of several. */
export function chartOf(
  trainers: Named[],
  isOne: boolean,
  fontSize: number,
): { option: ChartOption; values: Cell[][] } {
  const minutesOf = (trainer: Named) => ACTIVITIES.map(({ time }) => minutesDotSeconds(trainer[time]))
  const values = [
    ['Name', ...ACTIVITIES.map(({ label }) => label)],
    ...trainers.map((trainer) => [trainer.label, ...minutesOf(trainer).map((minutes) => minutes.toFixed(2))]),
  ]
  // Small enough for one line on a phone.
  const legend = { itemWidth: 10, itemHeight: 10, itemGap: 6, padding: 0, textStyle: { fontSize: 11 } }
  const formatter = ({ value }: { value: unknown }) => (value ? Number(value).toFixed(2) : '')
  if (isOne) {
    const data = ACTIVITIES.map(({ label, time }) => ({ name: label, value: minutesDotSeconds(trainers[0]?.[time]) }))
    const label = { formatter }
    return {
      values,
      option: { legend, tooltip: {}, series: [{ type: 'pie', radius: ['42%', '60%'], label, data }] },
    }
  }
  const series = ACTIVITIES.map(({ label, time }) => ({
    type: 'bar' as const,
    name: label,
    stack: 'all',
    barWidth: '20%',
    data: trainers.map((trainer) => minutesDotSeconds(trainer[time])),
    label: { show: true, formatter, color: '#304758', fontSize, position: 'right' as const, distance: 2 },
  }))
  const xAxis = {
    type: 'category' as const,
    data: trainers.map(({ label }) => label.replace(' ', '\n')),
    axisLabel: { interval: 0, lineHeight: 14 },
  }
  return { values, option: { legend: { ...legend, left: 0 }, tooltip: { trigger: 'axis' }, xAxis, yAxis: {}, series } }
}

/** A line for each trainer with usage, then one for each of the other chosen ones. */
export function csvLinesOf(
  { totalsum, alldata, evaluation }: UsageTotals,
  chosen: { value: string; label: string }[],
): Cell[][] {
  const none = hoursMinutesSecondsText(0)
  const worked = totalsum.map(({ actor, name, ms }) => {
    const timeOf = (verb: string) => alldata.find((one) => one.actor === actor && one.verb === verb)?.to_char ?? none
    const evaluated = evaluation.find((one) => one.actor === actor)?.ms ?? 0
    const times = [
      ...['task', 'assignment', 'courseView'].map(timeOf),
      ...[evaluated, ms + evaluated].map(hoursMinutesSecondsText),
    ]
    return [firstAndLastName(name), ...times]
  })
  const idle = chosen.filter(({ value }) => !totalsum.some(({ actor }) => actor === value))
  const kinds = ['Task', 'Assignment', 'Course View', 'Evaluation', 'Total Usage']
  return [
    ['Teacher Name', ...kinds.map((kind) => `${kind} (HH:MM:SS)`)],
    ...worked,
    ...idle.map(({ label }) => [label, ...kinds.map(() => none)]),
  ]
}
