import type { AssetContent } from '@records/content/asset-content'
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

/** A region without a colour could never be right: it is only a part of the picture. */
export const regionsIn = (drawing: SVGSVGElement): SVGGraphicsElement[] =>
  [...drawing.querySelectorAll<SVGGraphicsElement>('.paintsource')].filter((region) =>
    region.getAttribute('fill')?.trim(),
  )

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
      regionsIn(drawing).map((region) => {
        const fill = region.getAttribute('fill') ?? ''
        return { id: region.id, fill, colour: colourOf(fill.trim()) }
      }),
    isAnswered: (_item, painting) => painting.some(Boolean),
    verdicts: (item, painting) => solution(item).map((colour, region) => (painting[region] ?? UNPAINTED) === colour),
    allAnswers: (item) => Object.fromEntries(regionsOf(item).map(({ id, fill }) => [id, fill])),
  }),
  blank: (item) => regionsOf(item).map(() => null),
  solution,
  isMended: true,
}
