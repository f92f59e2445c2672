import type { WordEntry, WordSense } from '@records/word-entry'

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

type Media = WordSense['media']

const line = (text: string, media?: Media) => ({ text, subtext: '', media: { audio: '', image: '', ...media } })

const explained = (meaning: string, example: string, exampleMedia?: Media) => [
  { title: 'Meaning', list: [line(meaning)] },
  { title: 'Example', list: [line(example, exampleMedia)] },
]

const sense = (pos: string, phoneme: string, cefr_level: string, media: Media) => ({
  pos,
  phoneme,
  cefr_level,
  media: { audio: '', image: '', video: '', ...media },
})

const wordOfSenses = (word_phrase: string, uid: string, content: WordSense[]): DemoWord => ({
  uid,
  word_phrase,
  content,
})

/** A word of one sense, spoken in a file of its own name. */
const word = (word_phrase: string, { uid, pos, phoneme, level, image = '', meaning, example }: Entry) =>
  wordOfSenses(word_phrase, uid, [
    { ...sense(pos, phoneme, level, { audio: `${word_phrase}.mp3`, image }), items: explained(meaning, example) },
  ])

/** The words that the demo assets name. */
export const words = {
  watch: wordOfSenses('watch', 'd1c70000-0000-4000-8000-000000001601', [
    {
      ...sense('noun', '/wɒtʃ/', 'A1', { audio: 'watch.mp3', image: 'watch.svg' }),
      items: explained('a small clock that you wear on your arm', 'My watch is five minutes fast.', {
        audio: 'my-watch-is-five-minutes-fast.mp3',
      }),
    },
    {
      ...sense('verb', '/wɒtʃ/', 'A1', { audio: 'watch.mp3', image: 'eyes.svg' }),
      items: explained('to look at something for some time', 'We watch television after dinner.', {
        image: 'television.svg',
      }),
    },
  ]),
  fly: wordOfSenses('fly', 'd1c70000-0000-4000-8000-000000001602', [
    {
      ...sense('verb', '/flaɪ/', 'A1', { audio: 'fly.mp3', image: 'airplane.svg' }),
      items: explained('to move through the air', 'We will fly to Delhi on Friday.'),
    },
    {
      ...sense('noun', '/flaɪ/', 'B1', { audio: 'fly.mp3', image: 'fly.svg' }),
      items: explained('a small insect with two wings', 'There is a fly on the window.'),
    },
  ]),
  rain: wordOfSenses('rain', 'd1c70000-0000-4000-8000-000000001603', [
    {
      ...sense('noun', '/reɪn/', 'A1', { audio: 'rain.mp3', image: 'cloud-with-rain.svg', video: 'rain.mp4' }),
      items: explained('water that falls from the clouds', 'Do not go out in the rain.'),
    },
    {
      ...sense('verb', '/reɪn/', 'A1', { audio: 'rain.mp3', image: 'umbrella-with-rain-drops.svg' }),
      items: explained('to fall from the clouds in drops', 'It will rain in the evening.'),
    },
  ]),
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
