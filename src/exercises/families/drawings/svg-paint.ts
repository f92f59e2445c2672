import type { AssetContent } from '@records/content/asset-content'
import { fillOf } from '@/components/drawing/drawing'
import { fetchedOf, type ExerciseRules } from '@/exercises/contract/contract'
import { drawingRules, type Sheet } from './drawing-rules'

export const UNPAINTED = '#ffffff'

interface Region {
  id: string
  /** Its right colour as the author wrote it, and in the one spelling by which colours are compared. */
  fill: string
  colour: string
}

/** For every region its colour, or null while it is untouched. */
type Painting = (string | null)[]

const SHAPES = 'path, rect, circle, ellipse, polygon, polyline, line, use'
const WORDS = 'text, tspan'

/**
 * The regions in the colours in which they are seen, and the shapes that are painted: in a group, all that have the colour
 * by which it is known, or the words where there is nothing else. A region without a colour could never be right: it is only a part of the picture.
 */
export function regionsIn(drawing: SVGSVGElement) {
  return [...drawing.querySelectorAll<SVGGraphicsElement>('.paintsource')].flatMap((region) => {
    const inside = [SHAPES, WORDS].map((kind) => [...region.querySelectorAll<SVGGraphicsElement>(kind)])
    const filled = (inside.find(({ length }) => length) ?? [region]).filter((shape) => fillOf(shape) !== 'none')
    const named = region.hasAttribute('fill') && filled.find((shape) => fillOf(shape) === fillOf(region))
    const known = named || filled[0]
    if (!known) return []
    const seen = fillOf(known)
    return { region, seen, shapes: filled.filter((shape) => fillOf(shape) === seen) }
  })
}

/** "#FFF", "white" and "#ffffff" are one colour, and a canvas knows it. */
function colourOf(fill: string): string {
  const pen = document.createElement('canvas').getContext('2d')
  if (!pen || !CSS.supports('color', fill)) return fill
  pen.fillStyle = fill
  return pen.fillStyle
}

export const paintSheetOf = fetchedOf<Sheet<Region>>
const regionsOf = (item: AssetContent) => paintSheetOf(item).parts
const solution = (item: AssetContent) => regionsOf(item).map(({ colour }) => colour)

export const paletteOf = (item: AssetContent): string[] => [...new Set(solution(item))]

/** The regions of a picture are painted in its own colours. */
export const svgPaint: ExerciseRules<Painting> = {
  ...drawingRules<Region, Painting>({
    partsIn: (drawing) =>
      regionsIn(drawing).map(({ region, seen }) => {
        const colour = colourOf(seen)
        const written = region.getAttribute('fill') ?? ''
        return { id: region.id, fill: colourOf(written.trim()) === colour ? written : colour, colour }
      }),
    isAnswered: (_item, painting) => painting.some(Boolean),
    verdicts: (item, painting) => solution(item).map((colour, region) => (painting[region] ?? UNPAINTED) === colour),
    allAnswers: (item) => Object.fromEntries(regionsOf(item).map(({ id, fill }) => [id, fill])),
  }),
  blank: (item) => regionsOf(item).map(() => null),
  solution,
  isMended: true,
}
