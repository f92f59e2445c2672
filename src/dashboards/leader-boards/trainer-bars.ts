/*
 * Turns the trainers' times into a stacked bar chart, and gives with it a table of the same
 * trainers and a height that grows with their number.
 */
import type { ChartOption } from '@/components/charts/echarts'
import { ACTIVITIES, minutesOf, minutesTable, type NamedTimes, SMALL_LEGEND } from '@/components/charts/trainer-work'

/** A lying bar for each trainer, in this order from the top, made of the four kinds of work. */
export function trainerBars(trainers: NamedTimes[]) {
  // The series read minutesOf(trainer) by position, so its figures must stand in the order of
  // ACTIVITIES.
  const option: ChartOption = {
    tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' }, valueFormatter: (value) => Number(value).toFixed(2) },
    legend: SMALL_LEGEND,
    grid: { top: 4, bottom: 28, left: 0 },
    xAxis: { name: 'Minutes', nameLocation: 'middle', nameGap: 26, axisLabel: { hideOverlap: true } },
    yAxis: { type: 'category', inverse: true, data: trainers.map(({ label }) => label) },
    series: ACTIVITIES.map(({ label }, place) => ({
      type: 'bar',
      name: label,
      stack: 'all',
      barMaxWidth: 28,
      data: trainers.map((trainer) => minutesOf(trainer)[place]),
    })),
  }
  // In pixels, and never under 250: 5 trainers need 80 + 140 = 220 and get 250, 10 get 360.
  return { option, values: minutesTable(trainers), height: `${Math.max(250, 80 + 28 * trainers.length)}px` }
}
