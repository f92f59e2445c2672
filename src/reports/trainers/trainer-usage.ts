import { hoursMinutesSecondsText, minutesDotSeconds } from '@records/durations'
import { firstAndLastName } from '@records/people/full-name'
import type { UsageTotals } from '@records/work/report-rows'
import type { ChartOption } from '@/components/charts/echarts'
import { ACTIVITIES, minutesTable, type NamedTimes, SMALL_LEGEND } from '@/components/charts/trainer-work'
import type { Cell } from '@/mixins/files'

/** One trainer's work as slices of a ring, or a bar for each of several. */
export function chartOf(
  trainers: NamedTimes[],
  isOne: boolean,
  fontSize: number,
): { option: ChartOption; values: Cell[][] } {
  const values = minutesTable(trainers)
  const formatter = ({ value }: { value: unknown }) => (value ? Number(value).toFixed(2) : '')
  if (isOne) {
    const data = ACTIVITIES.map(({ label, time }) => ({ name: label, value: minutesDotSeconds(trainers[0]?.[time]) }))
    const label = { formatter, overflow: 'none' as const }
    return {
      values,
      option: {
        legend: SMALL_LEGEND,
        tooltip: {},
        // Longer lines would push the figures off a phone's edge.
        series: [{ type: 'pie', radius: ['42%', '60%'], label, labelLine: { length: 8, length2: 4 }, data }],
      },
    }
  }
  const labelLayout = clearOfEachOther(fontSize)
  const series = ACTIVITIES.map(({ label, time }) => ({
    type: 'bar' as const,
    name: label,
    stack: 'all',
    barWidth: '20%',
    data: trainers.map((trainer) => minutesDotSeconds(trainer[time])),
    label: { show: true, formatter, color: '#304758', fontSize, position: 'right' as const, distance: 2 },
    labelLayout,
  }))
  const xAxis = {
    type: 'category' as const,
    data: trainers.map(({ label }) => label.replace(' ', '\n')),
    axisLabel: { interval: 0, lineHeight: 14 },
  }
  return {
    values,
    option: { legend: { ...SMALL_LEGEND, left: 0 }, tooltip: { trigger: 'axis' }, xAxis, yAxis: {}, series },
  }
}

interface PlacedLabel {
  dataIndex?: number
  seriesIndex: number
  text: string
  labelRect: { y: number }
}

/** The values of short times would be printed over each other: each moves up until it is clear of the one below it. */
export function clearOfEachOther(lineHeight: number) {
  const below = new Map<number | undefined, { seriesIndex: number; y: number }>()
  return ({ dataIndex, seriesIndex, text, labelRect }: PlacedLabel) => {
    const last = below.get(dataIndex)
    // Each drawing begins again with the lowest kind of work that is shown.
    const isFirst = !last || last.seriesIndex >= seriesIndex
    const y = isFirst ? labelRect.y : Math.min(labelRect.y, last.y - lineHeight)
    if (text) below.set(dataIndex, { seriesIndex, y })
    return { dy: y - labelRect.y }
  }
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
