import DOMPurify from 'dompurify'
import { app } from '@/api/server-client'

const cleaner = DOMPurify()

// A drawing may point into itself and carry pixel pictures; it loads nothing from elsewhere.
cleaner.addHook('uponSanitizeAttribute', (_element, attribute) => {
  if (attribute.attrName.endsWith('href')) attribute.keepAttr = /^(#|data:image\/)/.test(attribute.attrValue)
})

/** The markup of a drawing among the course's pictures. */
export const fetchDrawing = (file: string): Promise<string> =>
  app.service('get-svg-content').find({ query: { asset: file } })

/** A new, cleaned copy of the drawing, outside the page: to read a key from, or to show. */
export function readDrawing(markup: string): SVGSVGElement {
  const drawing = cleaner
    .sanitize(markup, {
      USE_PROFILES: { svg: true, svgFilters: true },
      ADD_TAGS: ['use'],
      // Ids such as "body" or "head" stay: a drawing is shown apart from the document, where they can mask nothing.
      SANITIZE_DOM: false,
      RETURN_DOM_FRAGMENT: true,
    })
    ?.querySelector('svg')
  if (!drawing) throw new Error('The file holds no drawing')
  return drawing
}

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
