import { Parser } from 'htmlparser2'

const elements = new Set(
  `svg g defs symbol use switch title desc style text tspan textPath image
  path rect circle ellipse line polyline polygon marker mask clipPath pattern linearGradient radialGradient stop
  filter feBlend feColorMatrix feComponentTransfer feComposite feFlood feFuncA feFuncB feFuncG feFuncR feGaussianBlur
  feMerge feMergeNode feMorphology feOffset feTurbulence animateTransform animateMotion mpath`.split(/\s+/),
)

/** Into the picture itself, or a pixel picture that it carries. */
const insideLink = /^\s*(#|data:image\/(png|jpeg|gif|webp)[;,])/i
/** Style text that loads something, or could hide that it does. */
const outsideStyle = /@import|image-set|\\|url\((?!\s*["']?#)/i

function isSafe(name: string, value: string) {
  if (!/^[a-z][\w:.-]*$/i.test(name) || /^on/i.test(name)) return false
  if (/(^|:)href$/i.test(name)) return insideLink.test(value)
  return !outsideStyle.test(value)
}

const escaped = (text: string) =>
  text.replace(/[&<>"]/g, (sign) => ({ '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' })[sign] ?? sign)

/** The drawing alone: what could run a script or reach another address is left out, all else keeps its order. */
export function cleanSvg(markup: string) {
  let clean = ''
  /** The text of the style sheet that we are in: judged whole, since it may arrive in pieces. */
  let styleSheet: string | undefined
  /** How many elements deep we are in one that is left out. */
  let leftOut = 0
  const parser = new Parser(
    {
      onopentag(name, attributes) {
        if (leftOut || !elements.has(name)) {
          leftOut++
          return
        }
        if (name === 'style') styleSheet = ''
        const kept = Object.entries(attributes).filter(([attribute, value]) => isSafe(attribute, value))
        clean += `<${name}${kept.map(([attribute, value]) => ` ${attribute}="${escaped(value)}"`).join('')}>`
      },
      ontext(text) {
        if (leftOut) return
        if (styleSheet === undefined) clean += escaped(text)
        else styleSheet += text
      },
      onclosetag(name) {
        if (leftOut) {
          leftOut--
          return
        }
        if (name === 'style' && styleSheet !== undefined) {
          if (!outsideStyle.test(styleSheet)) clean += escaped(styleSheet)
          styleSheet = undefined
        }
        clean += `</${name}>`
      },
    },
    { xmlMode: true },
  )
  parser.end(markup)
  return clean
}
