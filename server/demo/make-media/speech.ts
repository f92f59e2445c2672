import type { Voice } from '../../word-media/voice'

interface Speech {
  voice?: Voice
  /** What is said, where the text beside the recording's name is not it. */
  text?: string
}

/**
 * Recordings that need more than the text beside their name. By itself a sentence is said by `slt`, and a single word
 * by `rms`, who tells "ship" and "sheep", "coat" and "goat" more clearly apart.
 */
export const speech: Record<string, Speech> = {
  'cap.mp3': { text: 'cap' },
  'can-i-help-you.mp3': { voice: 'rms' },
  'coat.mp3': { text: 'coat' },
  'how-much-is-this-notebook.mp3': { voice: 'rms' },
  'look-at-that-big-sheep.mp3': { voice: 'rms', text: 'Look at that big sheep!' },
  'look-at-that-big-ship.mp3': { voice: 'rms' },
  'may-i-have-a-bag.mp3': { voice: 'rms' },
  'pouring-with-rain.mp3': { text: 'pouring with rain' },
  'put-off.mp3': { text: 'put off' },
  'rain-on-the-green-grass.mp3': {
    text: 'Rain on the green grass. Rain on the tree. Rain on the house top. But not on me!',
  },
  'raining-very-hard.mp3': { text: 'Raining very hard. Take an umbrella. It is pouring with rain!' },
  'she-bought-a-coat.mp3': { voice: 'rms' },
  'she-bought-a-goat.mp3': { voice: 'rms', text: 'She bought a goat at the market.' },
  'sheep.mp3': { text: 'sheep' },
  'single-or-return.mp3': { voice: 'rms' },
  'the-train-leaves-from-platform-three.mp3': { voice: 'rms' },
  'thirteen-children.mp3': { text: 'There are thirteen children in my class.' },
  'to-move-something-to-a-later-day.mp3': { text: 'To move something to a later day. Do not put off your homework.' },
  // Spelled as it sounds.
  'yesterday-i-read-a-book.mp3': { text: 'Yesterday I red a book.' },
  'turned-up.mp3': { text: 'turned up' },
}
