import type { AssetContent } from '@records/content/asset-content'
import { unescapeUnicode } from '@/mixins/unescapeUnicode'

/** Fields that hold a text to read, and those that hold a list of such. */
const TEXTS = ['text', 'word', 'hint', 'article', 'onCorrect', 'onInCorrect', 'sentence', 'left', 'right']
const LISTS = [...TEXTS, 'answer', 'possibilities', 'distractors', 'option_collection', 'words_meaning']

/** Flags, each with another form in which products store it. */
const FLAGS: Record<string, (flag: boolean | number) => unknown> = {
  answer: String,
  state_pair: String,
  break_by_word: (flag) => String(Boolean(flag)),
  child: (flag) => String(Number(flag)),
  maximum_answers: String,
  case_sensitive: (flag) => String(Number(flag)),
  is_presentation: (flag) => String(Boolean(flag)),
  record: (flag) => String(Number(flag)),
  singledice: Number,
  include_less_size_words: String,
  dont_repeat_letters: String,
  is_child: Number,
  option_list: Number,
  multi_line: String,
}

/** Fields that mean something by being there. */
const KEPT_EMPTY = ['options', 'background']

const escaped = (text: string) =>
  unescapeUnicode(text).replace(/[^]/g, (sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, '0')}`)

const isEmpty = (value: unknown): boolean =>
  value === '' || (typeof value === 'object' && value !== null && Object.keys(value).length === 0)

function untidyValue(value: unknown, field: string): unknown {
  if (Array.isArray(value)) return value.map((entry) => untidyValue(entry, LISTS.includes(field) ? 'text' : ''))
  if (typeof value === 'string') return TEXTS.includes(field) ? escaped(value) : value
  if (typeof value === 'boolean' || typeof value === 'number') return FLAGS[field]?.(value) ?? value
  if (typeof value !== 'object' || value === null) return value
  // The `value` of a gap's alternative is a text; other values are ids.
  const kindOf = (name: string) => (name === 'value' && 'status' in value ? 'text' : name)
  const fields = Object.entries(value).map(([name, inner]) => [name, untidyValue(inner, kindOf(name))])
  return Object.fromEntries(fields.filter(([name, inner]) => KEPT_EMPTY.includes(String(name)) || !isEmpty(inner)))
}

/** The same exercise as a careless product stores it, with all texts escaped and nothing that is empty. */
export const untidy = (item: AssetContent) => untidyValue(item, '') as AssetContent
