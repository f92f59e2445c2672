import type { Narration, TimedWord } from '@records/content/timed-word'
import { type Fields, filesIn, isFields, type NamedFile } from '../../products/named-files'
import { demoAssets, demoBooks, demoMembers } from '../assets/all'
import { demoWords } from '../words'

export interface FileToMake extends NamedFile {
  /** The text that stands beside the name: what a recording says. */
  text: string
  /** Of a text to read along with. */
  words?: TimedWord[]
}

const isNarration = (fields: Fields): fields is Fields & Narration =>
  Array.isArray(fields.words) && isFields(fields.words[0]) && 'begin' in fields.words[0]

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

function withText(file: NamedFile): FileToMake {
  const texts = file.within
    // The spoken instruction stands beside the instruction, not in it.
    .map((fields) => textOf(fields) ?? (isFields(fields.instruction) ? textOf(fields.instruction) : undefined))
    .filter((text) => typeof text === 'string')
  return { ...file, text: readable(texts[0] ?? ''), words: file.within.find(isNarration)?.words }
}

/** Every media file that an asset or a word of the demo school names. */
export const namedFiles = [...filesIn(demoWords, 'words_media/'), ...filesIn([demoAssets, demoBooks, demoMembers])].map(
  withText,
)
