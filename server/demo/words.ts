/*
 * Builds the demo's dictionary, in which a word has one or more senses, and each sense has its
 * media and two titled lists, Meaning and Example. A word of one sense is written as a flat entry
 * and gets its recording's name from its spelling, while a word of several senses, such as
 * "watch", names the media of each sense itself. The same words are offered by key and as a list.
 * named-files.ts reads the list to learn which files the demo needs, so a new file name here asks
 * for a new recording, picture or film.
 */
import type { WordEntry, WordSense } from '@records/content/word-entry'

/** A word as a product brings it, before the server gives it an id and dates. */
export type DemoWord = Pick<WordEntry, 'uid' | 'word_phrase' | 'content'>

/**
 * What has to be written for a word of one sense. There is no field for the recording, because
 * `word` makes its name from the phrase without its first apostrophe: "you're" is spoken in
 * youre.mp3. Words that are hard to draw, such as "she" or "is", leave out the image, which then
 * becomes an empty string.
 */
interface Entry {
  /**
   * Written by hand and not generated, so a word keeps the same one from run to run. A new word
   * needs one that no other word here has.
   */
  uid: string
  pos: string
  phoneme: string
  level: string
  image?: string
  meaning: string
  example: string
}

/**
 * Taken from the record's own type, so a change to the media of a sense is checked here as well.
 * Callers give only the names they have, and the helpers below fill in the rest.
 */
type Media = WordSense['media']

/**
 * The empty names come first and the given media are spread over them, so a line has both an audio
 * and an image, whatever the caller left out. With only an audio, as in the first example of
 * "watch", the image stays empty. With no media at all, spreading undefined adds nothing and both
 * stay empty. `text` is also the first field that named-files.ts looks at when it seeks the words
 * for a recording, so an example's sentence can serve as what its recording says.
 */
const line = (text: string, media?: Media) => ({ text, subtext: '', media: { audio: '', image: '', ...media } })

/**
 * Gives both lists in a fixed order, with one line in each. The media belong to the example alone:
 * for "We watch television after dinner." the picture television.svg goes to that line, and the
 * meaning above it keeps empty names.
 */
const explained = (meaning: string, example: string, exampleMedia?: Media) => [
  { title: 'Meaning', list: [line(meaning)] },
  { title: 'Example', list: [line(example, exampleMedia)] },
]

/**
 * Makes a sense without its `items`, which the caller has to add beside the spread result. Unlike
 * a line, a sense also has a video: the noun "rain" fills all three names, and "ship" leaves the
 * video empty. Names are bare file names, since the folder words_media/ is put before them in
 * named-files.ts. Two senses may share a recording, as the noun and the verb "watch" both name
 * watch.mp3. A video named here needs its shots in films.ts under the same name, as rain.mp4 has
 * under `rain`, or making the files stops with an error.
 */
const sense = (pos: string, phoneme: string, cefr_level: string, media: Media) => ({
  pos,
  phoneme,
  cefr_level,
  media: { audio: '', image: '', video: '', ...media },
})

/**
 * The helpers above have no declared result, so this parameter's type is where the compiler checks
 * that their pieces form whole senses. The phrase and the uid are both strings, and swapping them
 * would not be noticed.
 */
const wordOfSenses = (word_phrase: string, uid: string, content: WordSense[]): DemoWord => ({
  uid,
  word_phrase,
  content,
})

/** A word of one sense, spoken in a file of its own name. */
const word = (word_phrase: string, { uid, pos, phoneme, level, image = '', meaning, example }: Entry) =>
  wordOfSenses(word_phrase, uid, [
    {
      ...sense(pos, phoneme, level, { audio: `${word_phrase.replace("'", '')}.mp3`, image }),
      items: explained(meaning, example),
    },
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
  mango: word('mango', {
    uid: 'd1c70000-0000-4000-8000-000000001201',
    pos: 'noun',
    phoneme: '/ˈmæŋɡəʊ/',
    level: 'A1',
    image: 'mango.svg',
    meaning: 'a sweet yellow fruit with one large stone',
    example: 'The first mangoes come in April.',
  }),
  banana: word('banana', {
    uid: 'd1c70000-0000-4000-8000-000000001202',
    pos: 'noun',
    phoneme: '/bəˈnɑːnə/',
    level: 'A1',
    image: 'banana.svg',
    meaning: 'a long fruit with a yellow skin',
    example: 'I have a banana in my lunch box.',
  }),
  grapes: word('grapes', {
    uid: 'd1c70000-0000-4000-8000-000000001203',
    pos: 'noun',
    phoneme: '/ɡreɪps/',
    level: 'A1',
    image: 'grapes.svg',
    meaning: 'small green or purple fruits that grow in bunches',
    example: 'Wash the grapes before you eat them.',
  }),
  carrot: word('carrot', {
    uid: 'd1c70000-0000-4000-8000-000000001204',
    pos: 'noun',
    phoneme: '/ˈkærət/',
    level: 'A1',
    image: 'carrot.svg',
    meaning: 'a long orange vegetable that grows under the ground',
    example: 'The rabbit is eating a carrot.',
  }),
  onion: word('onion', {
    uid: 'd1c70000-0000-4000-8000-000000001205',
    pos: 'noun',
    phoneme: '/ˈʌnjən/',
    level: 'A1',
    image: 'onion.svg',
    meaning: 'a round vegetable with a strong smell',
    example: 'Cutting an onion makes me cry.',
  }),
  potato: word('potato', {
    uid: 'd1c70000-0000-4000-8000-000000001206',
    pos: 'noun',
    phoneme: '/pəˈteɪtəʊ/',
    level: 'A1',
    image: 'potato.svg',
    meaning: 'a round vegetable with a brown skin',
    example: 'Chips are made from potatoes.',
  }),
  she: word('she', {
    uid: 'd1c70000-0000-4000-8000-000000001207',
    pos: 'pronoun',
    phoneme: '/ʃiː/',
    level: 'A1',
    meaning: 'the girl or woman that we are talking about',
    example: 'She is my sister.',
  }),
  we: word('we', {
    uid: 'd1c70000-0000-4000-8000-000000001208',
    pos: 'pronoun',
    phoneme: '/wiː/',
    level: 'A1',
    meaning: 'I and one or more other people',
    example: 'We go to the same school.',
  }),
  youAre: word("you're", {
    uid: 'd1c70000-0000-4000-8000-000000001209',
    pos: 'short form',
    phoneme: '/jɔː/',
    level: 'A1',
    meaning: 'you are',
    example: "You're my best friend.",
  }),
  is: word('is', {
    uid: 'd1c70000-0000-4000-8000-000000001210',
    pos: 'verb',
    phoneme: '/ɪz/',
    level: 'A1',
    meaning: 'the form of “be” after he, she and it',
    example: 'The sky is blue.',
  }),
  are: word('are', {
    uid: 'd1c70000-0000-4000-8000-000000001211',
    pos: 'verb',
    phoneme: '/ɑː/',
    level: 'A1',
    meaning: 'the form of “be” after we, you and they',
    example: 'They are in the garden.',
  }),
  late: word('late', {
    uid: 'd1c70000-0000-4000-8000-000000001212',
    pos: 'adjective',
    phoneme: '/leɪt/',
    level: 'A1',
    meaning: 'after the right time',
    example: 'The bus is late again.',
  }),
  hungry: word('hungry', {
    uid: 'd1c70000-0000-4000-8000-000000001213',
    pos: 'adjective',
    phoneme: '/ˈhʌŋɡri/',
    level: 'A1',
    meaning: 'wanting something to eat',
    example: 'I am always hungry after football.',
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

/**
 * Keeps the order in which the words are written above, and a word added there joins the list by
 * itself. The keys are lost here, so code that has only the list must go by `word_phrase` or
 * `uid`: the key `youAre` stands for "you're".
 */
export const demoWords: DemoWord[] = Object.values(words)
