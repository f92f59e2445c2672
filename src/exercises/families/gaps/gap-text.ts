import { unescapeUnicode } from '@/mixins/unescapeUnicode'

/** A stretch of a text; with `list` it is what the author marked, and belongs to the answer list of that number. */
export interface Piece {
  text: string
  list?: number
}

/** Authors mark a word by a span with an id; one that holds another such span is no marker itself. */
const MARKER = /<span\b[^>]*\sid=(?:"([^"]*)"|'([^']*)'|([^\s>]+))[^>]*>((?:(?!<span\b[^>]*\sid=).)*?)<\/span>/gis

/** As a rule the id is "btn_<item>_<list>". */
const listInId = (id: string) => Number(/^btn_\d+_(\d+)$/.exec(id)?.[1] ?? -1)

/** Blocks would tear a text that is cut into pieces: its lines are parted by line breaks instead. */
const inLines = (markup: string) =>
  markup
    .replace(/&nbsp;|\u00a0/g, ' ')
    .replace(/(<(\/?(div|p)|br)\b[^>]*>\s*)+/gi, '<br>')
    .replace(/^<br>|<br>$/g, '')

/** A text, cut at its marked words. `listOf` tells the answer list of a marker's id, or -1. */
export function piecesOf(text: string | undefined, listOf = listInId): Piece[] {
  const decoded = inLines(unescapeUnicode(text))
  const pieces: Piece[] = []
  let end = 0
  for (const marker of decoded.matchAll(MARKER)) {
    const [whole, inQuotes, inApostrophes, bare = '', marked = ''] = marker
    const list = listOf((inQuotes ?? inApostrophes ?? bare).trim())
    if (list < 0) continue
    pieces.push({ text: decoded.slice(end, marker.index) }, { text: marked, list })
    end = marker.index + whole.length
  }
  return [...pieces, { text: decoded.slice(end) }].filter((piece) => piece.text !== '' || piece.list !== undefined)
}

/** The words alone, for texts that stand in plain lines. */
export function withoutMarkup(markup: string): string {
  const template = document.createElement('template')
  template.innerHTML = markup.replace(/<br\b[^>]*>/gi, ' ')
  return template.content.textContent ?? ''
}
