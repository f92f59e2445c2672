import type { WordEntry } from '@records/word-entry'

/** A word as a product brings it, before the server gives it an id and dates. */
export type DemoWord = Pick<WordEntry, 'uid' | 'word_phrase' | 'content'>

interface Entry {
  uid: string
  pos: string
  phoneme: string
  level: string
  image?: string
  meaning: string
  example: string
}

const line = (text: string) => ({ text, subtext: '', media: { audio: '', image: '' } })

/** Every word is spoken in a file of its own name. */
const word = (word_phrase: string, { uid, pos, phoneme, level, image = '', meaning, example }: Entry): DemoWord => ({
  uid,
  word_phrase,
  content: [
    {
      pos,
      phoneme,
      cefr_level: level,
      media: { audio: `${word_phrase}.mp3`, image, video: '' },
      items: [
        { title: 'Meaning', list: [line(meaning)] },
        { title: 'Example', list: [line(example)] },
      ],
    },
  ],
})

/** The words that the demo assets name. */
export const words = {
  ship: word('ship', {
    uid: 'd1c70000-0000-4000-8000-000000000001',
    pos: 'noun',
    phoneme: '/ʃɪp/',
    level: 'A2',
    image: 'ship.svg',
    meaning: 'a large boat that travels on the sea',
    example: 'The ship sails from Kochi to Colombo.',
  }),
  sheep: word('sheep', {
    uid: 'd1c70000-0000-4000-8000-000000000002',
    pos: 'noun',
    phoneme: '/ʃiːp/',
    level: 'A1',
    image: 'ewe.svg',
    meaning: 'a farm animal that gives us wool',
    example: 'The sheep are on the hill.',
  }),
  goat: word('goat', {
    uid: 'd1c70000-0000-4000-8000-000000000003',
    pos: 'noun',
    phoneme: '/ɡəʊt/',
    level: 'A2',
    image: 'goat.svg',
    meaning: 'an animal with horns that gives milk',
    example: 'Our neighbour keeps two goats.',
  }),
  coat: word('coat', {
    uid: 'd1c70000-0000-4000-8000-000000000004',
    pos: 'noun',
    phoneme: '/kəʊt/',
    level: 'A1',
    image: 'coat.svg',
    meaning: 'something warm that you wear over your other clothes',
    example: 'Put on your coat, it is cold in Shimla.',
  }),
  cup: word('cup', {
    uid: 'd1c70000-0000-4000-8000-000000000005',
    pos: 'noun',
    phoneme: '/kʌp/',
    level: 'A1',
    image: 'hot-beverage.svg',
    meaning: 'something that you drink tea from',
    example: 'Would you like a cup of tea?',
  }),
  cap: word('cap', {
    uid: 'd1c70000-0000-4000-8000-000000000006',
    pos: 'noun',
    phoneme: '/kæp/',
    level: 'A2',
    image: 'billed-cap.svg',
    meaning: 'a soft hat that keeps the sun out of your eyes',
    example: 'Wear your cap when you play in the sun.',
  }),
  thirteen: word('thirteen', {
    uid: 'd1c70000-0000-4000-8000-000000000007',
    pos: 'number',
    phoneme: '/ˌθɜːˈtiːn/',
    level: 'A1',
    meaning: 'the number 13',
    example: 'My cousin is thirteen years old.',
  }),
  thirty: word('thirty', {
    uid: 'd1c70000-0000-4000-8000-000000000008',
    pos: 'number',
    phoneme: '/ˈθɜːti/',
    level: 'A1',
    meaning: 'the number 30',
    example: 'June has thirty days.',
  }),
}

export const demoWords: DemoWord[] = Object.values(words)
