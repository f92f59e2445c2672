export interface NamedFile {
  kind: 'image' | 'audio' | 'video'
  /** Below the media folder: `audio/the-parrot.mp3`, `words_media/image/ship.svg`. */
  path: string
  file: string
  /** The records in which the name stands, the innermost first. */
  within: Fields[]
}

export type Fields = Record<string, unknown>
export const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null

/** The fields that hold file names, one or a list of them. */
const kinds = new Map<string, NamedFile['kind']>([
  ['image', 'image'],
  ['coverimg', 'image'],
  ['headerimg', 'image'],
  ['background', 'image'],
  ['poster', 'image'],
  ['svg', 'image'],
  ['audio', 'audio'],
  ['video', 'video'],
  ['canvas_video', 'video'],
  ['words_audio', 'audio'],
  ['meanings_audio', 'audio'],
])

/** On an instructor-led page, `source` is a file in nodes of these types and in this action. */
const sources = new Map<unknown, NamedFile['kind']>([
  ['avatar', 'image'],
  ['image', 'image'],
  ['svg', 'image'],
  ['audio', 'audio'],
  ['audPlay', 'audio'],
  ['video', 'video'],
])

/** Pictures stand in texts too. */
const picturesIn = (text: string) =>
  [...text.matchAll(/<img\s[^>]*?\bsrc=["'](?!data:)([^"']+)/g)].map(([, file = '']) => file)

/** Every file that an exercise or a word names. */
export function filesIn(value: unknown, folder = '', around: Fields[] = []): NamedFile[] {
  if (Array.isArray(value)) return value.flatMap((entry) => filesIn(entry, folder, around))
  if (typeof value === 'string') {
    return picturesIn(value).map((file) => ({ kind: 'image', path: `image/${file}`, file, within: around }))
  }
  if (!isFields(value)) return []
  const within = [value, ...around]
  return Object.entries(value).flatMap(([field, entry]) => {
    const kind = field === 'source' ? sources.get(value.type ?? value.action) : kinds.get(field)
    // The sounds of phonetic transcriptions are kept with those of the words.
    const inside = filesIn(entry, field === 'phonetic_text' ? 'words_media/' : folder, within)
    const files = [entry].flat().filter((file): file is string => typeof file === 'string' && file !== '')
    return kind
      ? [...files.map((file) => ({ kind, path: `${folder}${kind}/${file}`, file, within })), ...inside]
      : inside
  })
}
