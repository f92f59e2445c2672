import DOMPurify from 'dompurify'
import { Unusable } from '@/api/refusals'

const SVG = 'http://www.w3.org/2000/svg'
const XLINK = 'http://www.w3.org/1999/xlink'

/** A style may point into the drawing, or to a font or pixels that come along with it: a document could load more. */
const OUTSIDE = /@import|image-set\(|src\(|url\((?!\s*["']?(?:#|data:(?![^,]*(?:svg|xml|html))))/i

/** An escape may stand for a letter of "url(". Whoever writes any other sign in that way has something to hide. */
const withoutEscapes = (style: string): string =>
  style.replace(/\\(?:([0-9a-f]{1,6})(?:\r\n|\s)?|[^])/gi, (escape, code?: string) => {
    const sign = code ? String.fromCharCode(Math.min(parseInt(code, 16), 0xffff)) : escape.slice(1)
    return /[\w@-]/.test(sign) ? sign : '\\'
  })

const reachesOutside = (style: string): boolean => OUTSIDE.test(withoutEscapes(style))

/** A namespace is no address, though it looks like one. */
function dropOutsideRules(rules: CSSStyleSheet | CSSGroupingRule): void {
  for (let place = rules.cssRules.length - 1; place >= 0; place--) {
    const rule = rules.cssRules.item(place)
    if (rule instanceof CSSGroupingRule) dropOutsideRules(rule)
    if (rule && !(rule instanceof CSSNamespaceRule) && reachesOutside(rule.cssText)) rules.deleteRule(place)
  }
}

/** Of a style sheet only the rules go that reach outside. */
function cleanSheet(style: string): string {
  if (!reachesOutside(style)) return style
  // A document that is not shown reads its rules, and asks for nothing.
  const reader = document.implementation.createHTMLDocument().head.appendChild(document.createElement('style'))
  reader.textContent = style
  if (!reader.sheet) return ''
  dropOutsideRules(reader.sheet)
  return [...reader.sheet.cssRules].map(({ cssText }) => cssText).join('\n')
}

/** Of a link only the shapes in it stay. */
function staysInside({ localName, value }: Attr, owner: Element): boolean {
  if (localName !== 'href') return !reachesOutside(value)
  return owner.localName !== 'a' && /^\s*(#|data:image\/)/.test(value)
}

/**
 * A copy that reaches nothing outside, with the names that the library knows: programs have prefixes for them, and keep
 * notes of their own between them.
 */
function copyOf(part: Element): Element {
  const copy = part.ownerDocument.createElementNS(SVG, part.localName)
  for (const attribute of [...part.attributes].filter((candidate) => staysInside(candidate, part))) {
    if (attribute.namespaceURI !== XLINK) copy.setAttributeNode(attribute.cloneNode() as Attr)
    else if (attribute.localName === 'href' && !part.hasAttribute('href')) copy.setAttribute('href', attribute.value)
  }
  if (part instanceof SVGStyleElement) {
    copy.textContent = cleanSheet(part.textContent ?? '')
    return copy
  }
  for (const child of part.childNodes) {
    if (child instanceof SVGElement) copy.append(copyOf(child))
    else if (child instanceof Text) copy.append(child.data)
  }
  return copy
}

/** Read as a browser reads the file; what is no sound XML, such as a piece of a web page, is read as a page. */
function rootOf(markup: string): Element | null {
  const parser = new DOMParser()
  const file = parser.parseFromString(markup.trim(), 'image/svg+xml')
  const isSound = file.documentElement.namespaceURI === SVG && !file.querySelector('parsererror')
  return isSound ? file.documentElement : parser.parseFromString(markup, 'text/html').querySelector('svg')
}

const LIST = {
  USE_PROFILES: { svg: true, svgFilters: true },
  ADD_TAGS: ['use'],
  // Browsers draw by these too.
  ADD_ATTR: ['fr', 'limitingconeangle', 'pointsatx', 'pointsaty', 'pointsatz', 'requiredextensions', 'white-space'],
  ADD_DATA_URI_TAGS: ['feimage'],
  // Ids such as "body" or "head" stay: a drawing is shown apart from the document, where they can mask nothing.
  SANITIZE_DOM: false,
}

/** The one cleaner: a drawing runs nothing and asks no other address, and all else is up to the library's list. */
export function cleanDrawing(markup: string): SVGSVGElement {
  const root = rootOf(markup)
  const clean = root && DOMPurify.sanitize(copyOf(root), { ...LIST, RETURN_DOM_FRAGMENT: true })
  const drawing = clean?.querySelector('svg')
  if (!drawing) throw new Unusable('The file holds no drawing')
  return drawing
}
