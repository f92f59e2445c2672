import { app } from '@/api/server-client'
import { cleanDrawing } from './clean-drawing'

/** The markup of a drawing among the course's pictures. */
export const fetchDrawing = (file: string): Promise<string> =>
  app.service('get-svg-content').find({ query: { asset: file } })

/**
 * Answers what only a drawing on the page can tell, such as its size or a colour from its style sheet. It is there unseen,
 * and only for the question.
 */
export function askOnPage<Answer>(drawing: SVGSVGElement, question: (drawing: SVGSVGElement) => Answer): Answer {
  const place = document.body.appendChild(document.createElement('div'))
  Object.assign(place.style, {
    position: 'absolute',
    width: '0',
    height: '0',
    overflow: 'hidden',
    visibility: 'hidden',
  })
  place.attachShadow({ mode: 'open' }).append(drawing)
  try {
    return question(drawing)
  } finally {
    place.remove()
  }
}

/** Width and height of a drawing without a view box: its own, or else as far as its shapes go. */
function extentOf(drawing: SVGSVGElement): number[] {
  const sides = [drawing.width.baseVal, drawing.height.baseVal]
  const isSized = sides.every(({ unitType, value }) => unitType !== SVGLength.SVG_LENGTHTYPE_PERCENTAGE && value)
  if (isSized) return sides.map(({ value }) => value)
  const { x, y, width, height } = drawing.getBBox()
  // The margin before them follows them too.
  return [width + x + Math.max(x, 0), height + y + Math.max(y, 0)]
}

/** A new, cleaned copy of the drawing, outside the page: to read a key from, or to show, whole and in any size. */
export function readDrawing(markup: string): SVGSVGElement {
  const drawing = cleanDrawing(markup)
  // It says how the drawing fills a window of its own.
  drawing.removeAttribute('preserveAspectRatio')
  if (!drawing.hasAttribute('viewBox')) {
    const extent = askOnPage(drawing, extentOf)
    if (extent.every(Boolean)) drawing.setAttribute('viewBox', `0 0 ${extent.join(' ')}`)
  }
  return drawing
}

/** The colour in which a part of a drawing on the page is seen, whatever says so: its attribute, its style or a sheet. */
export const fillOf = (part: Element): string => getComputedStyle(part).fill

/** The part with this id, which need not be a name that a selector takes. */
export const partOf = (drawing: SVGSVGElement, id: string): SVGGraphicsElement | undefined =>
  [drawing, ...drawing.querySelectorAll<SVGGraphicsElement>('[id]')].find((part) => part.id === id)

/** Where its middle is on the screen. Of a part that holds a drawing, Firefox tells another rectangle on the screen. */
export function middleOf(part: SVGGraphicsElement): DOMPoint {
  const { x, y, width, height } = part.getBBox()
  return new DOMPoint(x + width / 2, y + height / 2).matrixTransform(part.getScreenCTM() ?? undefined)
}

/** A part that takes clicks is named for screen readers, and is pressed by the keyboard too. */
export function makeButton(part: SVGGraphicsElement): void {
  part.setAttribute('role', 'button')
  part.setAttribute('tabindex', '0')
  if (!part.hasAttribute('aria-label')) part.setAttribute('aria-label', part.textContent?.trim() || part.id)
  part.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter' && event.key !== ' ') return
    event.preventDefault()
    const { x, y } = middleOf(part)
    part.dispatchEvent(new MouseEvent('click', { bubbles: true, clientX: x, clientY: y }))
  })
}
