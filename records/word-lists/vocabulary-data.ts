import type { WordSense } from '../content/word-entry'
import { ENGLISH_WORDS } from './english-words'
import { TRANSLATED_WORDS } from './translated-words'

export interface VocabularyEntry {
  word: string
  /** Its categories, from the `labels` of its list. */
  label?: string[]
  parts: WordSense[]
  language?: string
}

export interface VocabularyData {
  options: { labels?: string[]; content: VocabularyEntry[] }
}

export type Language = 'eng' | 'hi' | 'sans'

/** The files below `Vocabulary` that the lists name, with the icon that each shows or the text that it says. */
export const vocabularyFiles = { image: new Map<string, string>(), audio: new Map<string, string>() }

/** A UUID that depends only on what the file is for, so that a list can grow anywhere. */
function newFile(kind: 'image' | 'audio', sense: string, content: string): string {
  const digits = [...`${kind} ${sense} ${content}`].reduce((sum, sign) => (sum * 31 + sign.charCodeAt(0)) % 2 ** 47, 0)
  const file = `70cab000-0000-4000-8000-${digits.toString(16).padStart(12, '0')}.${kind === 'image' ? 'png' : 'ogg'}`
  vocabularyFiles[kind].set(file, content)
  return file
}

const group = (title: string, text: string) => ({ list: [{ text, subtext: '', media: {} }], title })

const english: VocabularyEntry[] = Object.entries(ENGLISH_WORDS).map(([word, senses]) => ({
  word,
  parts: senses.map(([pos, cefr_level, icon, example]) => ({
    pos,
    items: [group('Example', example)],
    media: { audio: newFile('audio', pos, word), image: newFile('image', `${word} ${pos}`, icon), video: '' },
    phoneme: '',
    cefr_level,
  })),
}))

/** Hindi words are explained in English, Sanskrit words in Hindi and English. */
function translatedInto(language: 'Hindi' | 'Sanskrit'): VocabularyData {
  const own = language === 'Hindi' ? 1 : 2
  const content = TRANSLATED_WORDS.flatMap(({ name, pos, words }) =>
    Object.entries(words).map(([icon, word]) => {
      const items = [...(language === 'Sanskrit' ? [group('हिंदी', word[1])] : []), group('English', word[0])]
      const media = { audio: '', image: newFile('image', language, icon), video: '' }
      const parts = [{ pos, items, media, phoneme: '', cefr_level: 'none' }]
      return { word: word[own], label: [`${name[0]} (${name[own]})`], parts, language }
    }),
  )
  return { options: { labels: [...new Set(content.flatMap(({ label }) => label))], content } }
}

export const vocabularies: Record<Language, VocabularyData> = {
  eng: { options: { content: english } },
  hi: translatedInto('Hindi'),
  sans: translatedInto('Sanskrit'),
}
