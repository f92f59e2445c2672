import type { AssetContent } from '@records/content/asset-content'
import { fetchedOf, type ExerciseRules } from '@/exercises/contract/contract'
import { drawingRules, type Sheet } from './drawing-rules'

/** In the drawing's own units. */
export interface Point {
  x: number
  y: number
}

export interface Line {
  /** The place of its source among the sources. */
  source: number
  /** The id of the destination that its source belongs to, and of the one at which it ends. */
  belongsTo: string
  destination: string
  /** Where the learner pressed. The key's lines go from middle to middle. */
  from?: Point
  to?: Point
}

export const sourcesIn = (drawing: SVGSVGElement) => [...drawing.querySelectorAll<SVGGraphicsElement>('.drawsource')]

export const isDestination = (part: Element): boolean => part.classList[0] === 'drawdestination'
export const destinationsIn = (drawing: SVGSVGElement) =>
  [...drawing.querySelectorAll<SVGGraphicsElement>('.drawdestination')].filter(isDestination)

export const belongsTo = (source: Element): string => source.getAttribute('data-ans')?.trim() ?? ''

/** A line for every source that has a destination. */
function keyIn(drawing: SVGSVGElement): Line[] {
  const destinations = destinationsIn(drawing).map(({ id }) => id.trim())
  return sourcesIn(drawing)
    .map((box, source) => ({ source, belongsTo: belongsTo(box), destination: belongsTo(box) }))
    .filter(({ destination }) => destination && destinations.includes(destination))
}

export const lineSheetOf = fetchedOf<Sheet<Line>>

/** One for every line, and a wrong one for every line that is still missing. */
function verdicts(item: AssetContent, lines: Line[]): boolean[] {
  const length = Math.max(lineSheetOf(item).parts.length, lines.length)
  return Array.from({ length }, (_, place) => !!lines[place] && lines[place].belongsTo === lines[place].destination)
}

/** The same two boxes are joined only once. */
export const joined = (lines: Line[], line: Line): Line[] =>
  lines.some(({ source, destination }) => source === line.source && destination === line.destination)
    ? lines
    : [...lines, line]

/** The boxes of a picture are joined with straight lines. */
export const svgDraw: ExerciseRules<Line[]> = {
  ...drawingRules<Line, Line[]>({
    partsIn: keyIn,
    isAnswered: (_item, lines) => lines.length > 0,
    verdicts,
    allAnswers: (_item, lines) => lines.map((line) => `${line.belongsTo}|${line.destination}`),
  }),
  blank: () => [],
  solution: (item) => lineSheetOf(item).parts,
}
