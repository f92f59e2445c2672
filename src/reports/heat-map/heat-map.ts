import { type HeatmapCell, type HeatmapRow, NOT_ATTEMPTED } from '@records/work/report-rows'
import type { Cell } from '@/mixins/files'

/** The colours of the cells, each from its value upward. */
export const RANGES = [
  { from: 100, name: '100%', colour: '#EDBB99' },
  { from: 67, name: '67% to 99%', colour: '#E59866' },
  { from: 33, name: '33% to 66%', colour: '#D35400' },
  { from: 1, name: '1% to 32%', colour: '#A04000' },
  { from: 0, name: '0', colour: '#6E2C00' },
  { from: NOT_ATTEMPTED, name: 'Not Attempted', colour: '#c2c0c0' },
]

export const rangeOf = ({ y }: HeatmapCell) => RANGES.find(({ from }) => y >= from)

export const valueText = ({ y }: HeatmapCell) => (y === NOT_ATTEMPTED ? 'Not Attempted' : `${y} %`)

/** What was not attempted counts as 0, and stays in the divisor. */
const sumOf = (cells: HeatmapCell[]) => cells.reduce((sum, { y }) => sum + Math.max(y, 0), 0)
const meanOf = (cells: HeatmapCell[]) => (cells.length ? sumOf(cells) / cells.length : 0)

/** A class's rows with their average as the last one, which belongs to no learner; and the counters above them. */
export function heatMapOf(learners: HeatmapRow[]) {
  const averages = (learners[0]?.data ?? []).map((cell, place) => ({
    ...cell,
    y: Math.round(meanOf(learners.flatMap(({ data }) => data[place] ?? []))),
  }))
  const attempted = learners.filter(({ data }) => data.some(({ y }) => y !== NOT_ATTEMPTED)).length
  return {
    rows: [...learners, { name: 'Average', extra: '', data: averages }],
    counters: {
      'Total\u00a0 Learners': learners.length,
      'Learners (Attempted)': attempted,
      'Learners (Not Attempted)': learners.length - attempted,
      'Average Score': `${meanOf(learners.flatMap(({ data }) => data)).toFixed(2)}%`,
    },
  }
}

/** Whole percents are added and divided last, so that no total has a tail of digits. */
export function csvLinesOf(rows: HeatmapRow[]): Cell[][] {
  const questions = rows[0]?.data.map((_cell, place) => `Q${place + 1}`) ?? []
  return [
    ['Student Name', ...questions, 'Total', 'Percentage(%)'],
    ...rows.map(({ name, data }) => [
      name,
      ...data.map(({ y }) => (y === NOT_ATTEMPTED ? 'NA' : y / 100)),
      sumOf(data) / 100,
      meanOf(data).toFixed(2),
    ]),
  ]
}
