import type { Narration, TimedWord } from '@records/content/timed-word'
import { demoAssets, demoBooks, demoMembers } from '../assets/all'
import { demoWords } from '../words'

export interface NamedFile {
  kind: 'image' | 'audio' | 'video'
  /** Below the media folder: `audio/the-parrot.mp3`, `words_media/image/ship.svg`. */
  path: string
  file: string
  /** The text that stands beside the name: what a recording says. */
  text: string
  /** Of a text to read along with. */
  words?: TimedWord[]
}

/** The fields that hold file names, one or a list of them. */
const kinds = new Map<string, NamedFile['kind']>([
  ['image', 'image'],
  ['coverimg', 'image'],
  ['headerimg', 'image'],
  ['poster', 'image'],
  ['svg', 'image'],
  ['audio', 'audio'],
  ['video', 'video'],
  ['canvas_video', 'video'],
  ['words_audio', 'audio'],
  ['meanings_audio', 'audio'],
])

type Fields = Record<string, unknown>
const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null

const isNarration = (fields: Fields): fields is Fields & Narration =>
  Array.isArray(fields.words) && isFields(fields.words[0]) && 'begin' in fields.words[0]

/** On an instructor-led page, `source` is a file in nodes of these types and in this action. */
const sources = new Map<unknown, NamedFile['kind']>([
  ['image', 'image'],
  ['svg', 'image'],
  ['audio', 'audio'],
  ['audPlay', 'audio'],
  ['video', 'video'],
])

/** The first of several texts that say the same. */
function textOf(fields: Fields): unknown {
  const text = fields.text ?? fields.word_phrase ?? fields.word
  return Array.isArray(text) ? text[0] : text
}

/** Stored texts as a person reads them: without markup, escapes turned into characters. */
const readable = (text: string) =>
  text
    .replace(/<[^>]*>/g, '')
    .replace(/\\u([0-9a-f]{4})/gi, (_, code: string) => String.fromCharCode(parseInt(code, 16)))

function filesIn(value: unknown, folder: string, nearestText = ''): NamedFile[] {
  if (Array.isArray(value)) return value.flatMap((entry) => filesIn(entry, folder, nearestText))
  if (!isFields(value)) return []
  if (isNarration(value)) {
    const sounds = filesIn(value.media, folder).map((sound) => ({ ...sound, words: value.words }))
    return [...sounds, ...filesIn(value.members, folder)]
  }
  // The spoken instruction stands beside the instruction, not in it.
  const ownText = textOf(value) ?? (isFields(value.instruction) ? textOf(value.instruction) : undefined)
  const text = typeof ownText === 'string' ? readable(ownText) : nearestText
  return Object.entries(value).flatMap(([field, entry]) => {
    const kind = field === 'source' ? sources.get(value.type ?? value.action) : kinds.get(field)
    // The sounds of phonetic transcriptions are kept with those of the words.
    if (!kind) return filesIn(entry, field === 'phonetic_text' ? 'words_media/' : folder, text)
    return [entry]
      .flat()
      .filter((file): file is string => typeof file === 'string' && file !== '')
      .map((file) => ({ kind, path: `${folder}${kind}/${file}`, file, text }))
  })
}

/** Every media file that an asset or a word of the demo school names. */
export const namedFiles = [...filesIn(demoWords, 'words_media/'), ...filesIn([demoAssets, demoBooks, demoMembers], '')]
