import type { Kind } from '../caller'

const MEGABYTE = 1024 * 1024

/** Nothing of this length takes long. */
export const SMALL = 64 * 1024

interface Most {
  characters: number
  values: number
}
/** A year in a book, thousands of words that were found in a game, or a very long composition. */
const mostOfALearner: Most = { characters: MEGABYTE, values: 50_000 }
/** A log names every learner who leaves the school. */
const mostOfTheOffice: Most = { characters: 4.5 * MEGABYTE, values: 200_000 }

const upload = /^2\d*\["create","uploads",\{/
/** The school's own records, such as its classes. */
const definition = /^2\d*\["(create|patch)","defs",/

/**
 * Judges a message before it is parsed, since that alone can keep everybody waiting. What takes long is the number of
 * its values, hardly their length.
 */
export function isQuicklyRead(message: string, sender?: Kind): boolean {
  if (message.length <= SMALL) return true
  const head = message.slice(0, 100)
  if (upload.test(head)) return isMostlyText(message)
  if (sender === 'manager' && definition.test(head)) return true
  const isOffice = sender === 'trainer' || sender === 'staff' || sender === 'manager'
  const most = isOffice ? mostOfTheOffice : mostOfALearner
  return message.length <= most.characters && !hasMoreValues(message, most.values)
}

/** Holds for a few texts with next to nothing between them, and no sign that has to be worked out. */
function isMostlyText(message: string): boolean {
  const pieces = message.split('"', 50)
  const between = pieces.filter((_, place) => place % 2 === 0).join('')
  return pieces.length < 50 && between.length < 500 && !message.includes('\\')
}

/** Commas and brackets of a text count too: nobody writes so many. */
function hasMoreValues(message: string, most: number): boolean {
  let values = 0
  for (const sign of [',', '[', '{']) {
    for (let place = message.indexOf(sign); place >= 0; place = message.indexOf(sign, place + 1)) {
      if (++values > most) return true
    }
  }
  return false
}
