import { unescapeUnicode } from '@/mixins/unescapeUnicode'

/** A stretch of a text; with `list` it is what the author marked, and belongs to the answer list of that number. */
export interface Piece {
  text: string
  list?: number
}

/** Authors mark a word by a span with the id "btn_<item>_<list>". */
const MARKER = /<span\b[^>]*\bid=["']?btn_\d+_(\d+)["']?[^>]*>(.*?)<\/span>/gis

/** Blocks would tear a text that is cut into pieces: its lines are parted by line breaks instead. */
const inLines = (markup: string) =>
  markup
    .replace(/&nbsp;|\u00a0/g, ' ')
    .replace(/(<(\/?(div|p)|br)\b[^>]*>\s*)+/gi, '<br>')
    .replace(/^<br>|<br>$/g, '')

/** A text, cut at its marked words. */
export function piecesOf(text: string): Piece[] {
  const decoded = inLines(unescapeUnicode(text))
  const pieces: Piece[] = []
  let end = 0
  for (const marker of decoded.matchAll(MARKER)) {
    const [whole, list, marked = ''] = marker
    pieces.push({ text: decoded.slice(end, marker.index) }, { text: marked, list: Number(list) })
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
