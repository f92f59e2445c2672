import { unescapeUnicode } from '@/mixins/unescapeUnicode'

/** Phones type curved quotation marks where the key has straight ones. */
const plainQuotes = (text: string) => text.replace(/[‘’]/g, "'").replace(/[“”]/g, '"')

/** Whether a learner typed this text; blanks around it do not count, capitals do unless told otherwise. */
export function isSameText(typed: string, stored: string, { ignoreCase = false } = {}): boolean {
  const [given, right] = [typed, unescapeUnicode(stored)].map((text) => plainQuotes(text).trim())
  return ignoreCase ? given?.toLowerCase() === right?.toLowerCase() : given === right
}
