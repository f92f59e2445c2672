import { unescapeUnicode } from '@/mixins/unescapeUnicode'

/** A stretch of text, or the gap with the answer list of this number. */
export type Piece = { text: string } | { list: number }

/** Authors mark a gap by a span with the id "btn_<item>_<gap>"; what it holds is the answer, and never shown. */
const GAP_MARKER = /<span\b[^>]*\bid=["']?btn_\d+_(\d+)["']?[^>]*>.*?<\/span>/gis

/** An item's text, cut at its gaps. */
export function piecesOf(text: string): Piece[] {
  const decoded = unescapeUnicode(text)
  const pieces: Piece[] = []
  let end = 0
  for (const marker of decoded.matchAll(GAP_MARKER)) {
    pieces.push({ text: decoded.slice(end, marker.index) }, { list: Number(marker[1]) })
    end = marker.index + marker[0].length
  }
  return [...pieces, { text: decoded.slice(end) }].filter((piece) => 'list' in piece || piece.text !== '')
}

/** The words alone: typed and dragged answers stand in plain lines. */
export function withoutMarkup(text: string): string {
  return text.replace(/<(br|\/p|\/div)\b[^>]*>/gi, ' ').replace(/<[^>]*>/g, '')
}
