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
export const partOf = (drawing: SVGSVGElement, id: string): SVGElement | undefined =>
  [drawing, ...drawing.querySelectorAll<SVGElement>('[id]')].find((part) => part.id === id)
