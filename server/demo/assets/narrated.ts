import type { Narration } from '@records/content/timed-word'
import wordTimes from './word-times.json' with { type: 'json' }

/** A paragraph, or what a speaker says in a conversation. */
type Line = string | [member: number, text: string]

/** A text that is read aloud. Its sound and the times of its words are made together, by `make-media`. */
export function narrated(audio: string, ...lines: Line[]): Narration {
  const times = (wordTimes as Record<string, string>)[audio]?.split(' ') ?? []
  const words = lines.flatMap((line) => {
    const [member, text] = typeof line === 'string' ? [null, line] : line
    return `${text}<p>`.split(' ').map((word) => ({ word, member }))
  })
  return {
    media: { audio },
    words: words.map((word, place) => {
      const [begin = '', duration = ''] = times[place]?.split('+') ?? []
      return { ...word, begin, duration }
    }),
  }
}
