/** Stands before the categories of a list and before the words of a category. Readers leave it out. */
const SELECT = '--Select--'

/**
 * Used in two forms: within `MtiData` the words of a real category begin with `SELECT`, while
 * `categoriesOf` hands out copies without it.
 */
export interface WordCategory {
  /**
   * A key of `SOUND_GROUPS` or a capital letter. The placeholder has `SELECT` here, and by that
   * title `categoriesOf` drops it.
   */
  title: string
  /** Each is also the name of its sound file. */
  words: string[]
}

/** Sounds that a mother tongue makes hard to say or to tell apart. */
const SOUND_GROUPS = {
  'V-W': 'vest west vine wine vet wet van water very window',
  'S-SH': 'see she sip ship seat sheet sell shell sort short',
  'Z-J': 'zoo juice zip jeep zero joke zebra jam lazy major',
  'F-P': 'fan pan full pull fast past four pour coffee copy',
  'B-V': 'best vest boat vote berry very ban van curb curve',
  'L-R': 'light right long wrong glass grass fly fry play pray',
  TH: 'think three thank thin thumb birthday nothing month teeth mouth',
  DH: "this that they there they're mother father weather brother breathe",
  ZH: 'measure pleasure treasure usual casual vision television decision division leisure',
  NG: 'sing song ring king long young morning evening spring tongue',
  'I-EE': 'ship sheep sit seat fill feel slip sleep rich reach',
  'U-OO': 'full fool pull pool foot food book boot good moon',
  'E-A': 'men man pen pan bed bad said sad met mat',
  'O-OA': 'not note cot coat got goat hop hope rod road',
  SCHWA: 'about again ago banana sofa teacher doctor lemon police today',
}

/**
 * Each line becomes one category, titled by its first character, so a letter's words must stay on
 * one line. Words are parted by a comma and a blank, not by a blank alone, because "ice cream" is
 * one entry.
 */
const GLOSSARY = `
  above, afraid, airport, angry, animal, answer, arrive, autumn
  basket, beautiful, because, bicycle, borrow, breakfast, bridge, busy
  calendar, careful, castle, chocolate, clothes, colour, country, cupboard
  dangerous, daughter, delicious, dictionary, different, difficult, doubt, dream
  early, earth, eight, elephant, empty, enough, environment, exercise
  family, famous, favourite, February, flower, foreign, friend, fruit
  garden, gentle, giraffe, government, grammar, grandmother, guess, guitar
  half, healthy, heart, height, holiday, honest, hospital, hour
  ice cream, idea, important, insect, interesting, invite, iron, island
  jacket, January, jealous, jewel, journey, judge, jump, jungle
  kangaroo, kettle, key, kind, kitchen, knee, knife, know
  language, laugh, learn, lesson, letter, library, lion, listen
  machine, market, medicine, message, monkey, mountain, museum, music
  narrow, nature, necessary, neighbour, newspaper, night, noise, nurse
  ocean, office, often, once, onion, opposite, orange, oven
  parent, pencil, people, photograph, picture, potato, promise, puzzle
  quality, quarrel, quarter, queen, question, queue, quick, quiet
  rabbit, railway, rainbow, receive, remember, restaurant, river, rough
  sandwich, school, science, scissors, station, stomach, straight, sugar
  table, theatre, thirsty, thousand, ticket, together, tomorrow, Tuesday
  umbrella, uncle, understand, uniform, university, until, upstairs, useful
  valley, vegetable, vehicle, village, violin, visit, voice, vowel
  walk, weather, Wednesday, welcome, whistle, woman, world, write
  x-ray, xylophone
  yard, yawn, year, yellow, yesterday, yoga, young, youth
  zebra, zero, zigzag, zip, zone, zoo`

/**
 * Puts `SELECT` in front in a new array, so the ten words of "V-W" become eleven entries. Whoever
 * counts or numbers words from `MtiData` directly has to allow for it.
 */
const category = (title: string, words: string[]): WordCategory => ({ title, words: [SELECT, ...words] })

/**
 * Gives a category the wider shape that entries of the `mti` list have; glossary entries keep just
 * title and words. Apart from these two, the values are the same for every group. The `words`
 * array is passed on, not copied.
 */
const soundGroup = ({ title, words }: WordCategory) => ({
  title,
  explanation: '',
  phonetic: '',
  xxx: 'voiced/voiceless',
  articulation: '',
  language: [{ hi: '' }, { gu: '' }, { mr: '' }, { pb: '' }],
  words,
})

/**
 * First entry of both lists. It has no words, not even `SELECT`, as it does not go through
 * `category`. The glossary holds this very object and the `mti` list a wrapped one with the same
 * `words` array, so a change to that array would show in both.
 */
const placeholder: WordCategory = { title: SELECT, words: [] }
/**
 * Groups come in the order in which `SOUND_GROUPS` writes them. The split is at every single
 * blank, so a doubled blank would yield an empty word.
 */
const groups = Object.entries(SOUND_GROUPS).map(([title, words]) => category(title, words.split(' ')))
/**
 * `trim` takes off the line break that opens the text; without it the first category would have an
 * empty title and an empty word. The split also swallows the indentation, so `charAt(0)` meets a
 * letter: "x-ray, xylophone" becomes "X" with `SELECT` and two words.
 */
const letters = GLOSSARY.trim()
  .split(/\n\s*/)
  .map((line) => category(line.charAt(0).toUpperCase(), line.split(', ')))

/** The two lists of the words page. Everybody reads the same record: take copies to change. */
export const MtiData = {
  version: {
    build: '1.0.0 stable',
    product: 'School edition',
    create_date: 'Dec 26,2026',
    created_by: 'Language laboratory',
    update_on: 'Dec 26,2026',
    update_by: 'Language laboratory',
    synopsis: '',
  },
  mti: { title: 'Mother tongue influence practice words', cat: [placeholder, ...groups].map(soundGroup) },
  glossary: { title: 'Glossary of words', cat: [placeholder, ...letters] },
}

/** As the menu calls them, and the folders of their sounds. */
export const WORD_LISTS = ['MTI', 'Glossary'] as const
/**
 * `categoriesOf` tests for "MTI" alone and takes the glossary for any other name, so a third list
 * would need a case of its own there.
 */
export type WordList = (typeof WORD_LISTS)[number]

/** The categories of a list, without the placeholders. */
export const categoriesOf = (list: WordList): WordCategory[] =>
  MtiData[list === 'MTI' ? 'mti' : 'glossary'].cat
    .filter(({ title }) => title !== SELECT)
    .map(({ title, words }) => ({ title, words: words.filter((word) => word !== SELECT) }))
