const kinds = ['image', 'audio', 'video'] as const

export interface NamedFile {
  kind: (typeof kinds)[number]
  file: string
  /** The text that stands beside the name: what a recording says. */
  text: string
}

type Fields = Record<string, unknown>
const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null
const textOf = (fields: Fields) => fields.text ?? fields.word_phrase

/** Stored texts as a person reads them: without markup, escapes turned into characters. */
const readable = (text: string) =>
  text
    .replace(/<[^>]*>/g, '')
    .replace(/\\u([0-9a-f]{4})/gi, (_, code: string) => String.fromCharCode(parseInt(code, 16)))

/** The media files that an asset's content or a word names, wherever in it they stand. */
export function namedFiles(value: unknown, nearestText = ''): NamedFile[] {
  if (Array.isArray(value)) return value.flatMap((entry) => namedFiles(entry, nearestText))
  if (!isFields(value)) return []
  // The spoken instruction stands beside the instruction, not in it.
  const ownText = textOf(value) ?? (isFields(value.instruction) ? textOf(value.instruction) : undefined)
  const text = typeof ownText === 'string' ? readable(ownText) : nearestText
  return Object.entries(value).flatMap(([key, entry]) => {
    const kind = kinds.find((known) => known === key)
    if (!kind || typeof entry !== 'string') return namedFiles(entry, text)
    return entry ? [{ kind, file: entry, text }] : []
  })
}
