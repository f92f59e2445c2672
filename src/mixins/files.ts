export type Cell = string | number | null | undefined

/** Where a text begins with a formula, or would if a spreadsheet split the file at another sign than ours. */
const formula = /(^|[,;\t\r\n"])( *)(?=[=+\-@])/g

/** Lines for a spreadsheet. No text shifts a column, and none is taken for a formula. */
export function csvText(lines: Cell[][], separator: ',' | '\t' = ','): string {
  const field = (cell: Cell) => {
    const text = typeof cell === 'string' ? cell.replace(formula, "$1$2'") : String(cell ?? '')
    return text.includes(separator) || /["\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text
  }
  return lines.map((cells) => `${cells.map(field).join(separator)}\n`).join('')
}

/** By this a spreadsheet knows how the letters are written, so that it can read a Devanagari name. */
const BYTE_ORDER_MARK = '\uFEFF'

/** Hands the browser a file to keep. A text is a CSV file. */
export function saveFile(name: string, content: string | Blob): void {
  const isText = typeof content === 'string'
  const link = document.createElement('a')
  link.href = isText
    ? `data:text/csv;charset=utf-8,${encodeURIComponent(BYTE_ORDER_MARK + content)}`
    : URL.createObjectURL(content)
  link.download = name
  document.body.append(link)
  link.click()
  link.remove()
  // The browser may ask first where to keep it.
  if (!isText) setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
