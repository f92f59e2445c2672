import type { WordSense } from './word-entry'

/** The senses of a word, which products bring as a list or as its JSON text; none where they cannot be read. */
export function sensesOf({ content }: { content?: unknown }): WordSense[] {
  try {
    const senses: unknown = typeof content === 'string' && content ? JSON.parse(content) : content
    return Array.isArray(senses) ? senses : []
  } catch (error) {
    console.warn('A word cannot be read', error)
    return []
  }
}
