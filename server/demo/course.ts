/*
 * Arranges the demo exercises and books into two products, each with a course tree. The contents
 * are written as nested objects whose keys are the visible names and whose innermost arrays hold
 * the assets. productOf hands them to nodeOf, which walks down recursively and turns every name
 * into a node with an id, a name and its children. This happens once, when the module is loaded,
 * so the contents must be defined above the products that use them.
 */
import type { CourseJson, CourseNode } from '@records/content/product'
import type { SiteProduct } from '@records/school/site-config'
import { lostKite } from './assets/books/the-lost-kite'
import { nightTrain } from './assets/books/the-night-train'
import { slowTurtle } from './assets/books/the-slow-turtle'
import { rooftopGardenChoice } from './assets/choice/comprehension-rooftop-garden-choice'
import { rooftopGardenTrueFalse } from './assets/choice/comprehension-rooftop-garden-true-false'
import { askingPolitely } from './assets/choice/multiple-choice-asking-politely'
import { flyingAnimals } from './assets/choice/multiple-choice-flying-animals'
import { foodFromTrees } from './assets/choice/multiple-choice-food-from-trees'
import { newNeighbour } from './assets/choice/select-word-new-neighbour'
import { seedToSunflower } from './assets/choice/true-false-seed-to-sunflower'
import { shipOrSheep } from './assets/choice/true-false-select-ship-or-sheep'
import { ticketOffice } from './assets/conversation/conversation-ticket-office'
import type { DemoAsset } from './assets/demo-asset'
import { opposites } from './assets/gaps/dragged-gaps-opposites'
import { atOnIn } from './assets/gaps/dropdown-gaps-at-on-in'
import { capitalLetters } from './assets/gaps/typed-gaps-capital-letters'
import { sundayAtTheLake } from './assets/gaps/typed-gaps-sunday-at-the-lake'
import { bedtimeStory } from './assets/ordering/jumbled-words-bedtime-story'
import { talkingParrot } from './assets/pages/cartoon-talking-parrot'
import { byTrain } from './assets/pages/group-by-train'
import { aOrAn } from './assets/pages/page-a-or-an'
import { farmAndSea } from './assets/pages/page-farm-and-sea'
import { sayItYourself } from './assets/pages/page-say-it-yourself'
import { atTheMarket } from './assets/sentences/showcase-at-the-market'
import { clapTheWord } from './assets/syllables/syllables-clap-the-word'
import { doYouLike } from './assets/sentences/sentence-formation-do-you-like'
import { fruitOrVegetable } from './assets/sentences/word-groups-fruit-vegetable-animal'
import { lateAndHungry } from './assets/sentences/sentence-game-late-and-hungry'
import { makingLemonade } from './assets/ordering/rearrange-making-lemonade'
import { oneAndMany } from './assets/matching/object-pairs-one-and-many'
import { whatAnimalsGive } from './assets/matching/match-what-animals-give'
import { whereToPause } from './assets/syllables/syllables-where-to-pause'
import { oneSoundApart } from './assets/pairs/picture-pairs-one-sound-apart'
import { numbersAndNames } from './assets/pairs/sound-pairs-numbers-and-names'
import { myBestDay } from './assets/note-box/note-box-my-best-day'
import { atTheLibrary } from './assets/read-along/read-along-chat-at-the-library'
import { firstRain } from './assets/read-along/read-along-the-first-rain'
import { theFinal } from './assets/recording/context-information-the-final'
import { atTheBookshop } from './assets/recording/recording-at-the-bookshop'
import { rooftopGardenReading } from './assets/recording/recording-rooftop-garden'
import { twoMeanings } from './assets/word-study/word-cards-two-meanings'
import { sayItClearly } from './assets/word-study/words-wave-say-it-clearly'
import { difficultWords } from './assets/typing/dictation-difficult-words'
import { telephoneMessage } from './assets/typing/dictation-telephone-message'
import { betterWords } from './assets/typing/thesaurus-better-words'
import { littleWords } from './assets/words/insert-element-little-words'
import { whatIsIt } from './assets/board-game/one-die-what-is-it'
import { yesterday } from './assets/board-game/two-dice-yesterday'
import { whoEatsWhat } from './assets/drawings/lines-who-eats-what'
import { littleHouse } from './assets/drawings/paint-the-little-house'
import { atTheFruitStall } from './assets/films/branching-film-at-the-fruit-stall'
import { sayItAfterMe } from './assets/films/film-with-cues-say-it-after-me'
import { rainRhyme } from './assets/films/sound-and-text-rain-rhyme'
import { fiveLetters } from './assets/word-games/bingo-five-letters'
import { farmAndClothes } from './assets/word-games/word-spell-farm-and-clothes'
import { missingLetter } from './assets/words/insert-element-missing-letter'

/** What stands under a name: courses hold units, units hold lessons, lessons hold assets; shelves hold books. */
export type Contents = { [name: string]: Contents | DemoAsset[] }

/**
 * The order of keys is the order in the tree, and it also decides the ids. The exercises set in
 * assignments.ts all stand here, because its tasks name this product; one removed here would leave
 * its task pointing to a product that lacks it.
 */
export const demoCourses: Contents = {
  'First words': {
    'Words and pictures': {
      'Animals and food': [flyingAnimals, foodFromTrees],
      'Sounds and letters': [missingLetter, oneSoundApart],
      'Paint and join': [littleHouse, whoEatsWhat],
      'Word games': [farmAndClothes, fiveLetters, whatIsIt],
    },
    'First sentences': {
      'Big and small': [opposites, capitalLetters, bedtimeStory],
      'Building sentences': [doYouLike, lateAndHungry],
    },
    'Sorting and matching': {
      'Farm and market': [atTheMarket, fruitOrVegetable, whatAnimalsGive],
      'Looking closely at words': [oneAndMany, clapTheWord],
      'Step by step': [makingLemonade, whereToPause],
    },
  },
  'Everyday English': {
    'Listen closely': {
      'Sounds that are easy to mix up': [shipOrSheep, numbersAndNames, difficultWords],
      'Films and rhymes': [rainRhyme, sayItAfterMe, atTheFruitStall],
    },
    'Word study': { 'Look, listen and say': [twoMeanings, sayItClearly] },
    'Tell me about it': {
      'What happened?': [seedToSunflower, sundayAtTheLake, yesterday],
      'Little words': [atOnIn, littleWords, newNeighbour],
    },
    'In town': {
      'At the shop and at the station': [askingPolitely, atTheBookshop, ticketOffice],
    },
  },
  'Stories and messages': {
    'Whole texts': {
      'The rooftop garden': [rooftopGardenReading, rooftopGardenChoice, rooftopGardenTrueFalse],
      'Say it better': [theFinal, telephoneMessage, betterWords],
      'Read along and write': [firstRain, atTheLibrary, myBestDay],
    },
  },
  'With the whole class': {
    'On the big screen': {
      'Words together': [aOrAn, farmAndSea],
      'A journey': [sayItYourself, byTrain, talkingParrot],
    },
  },
}

/**
 * Less deep than the courses, as a shelf holds its books directly. It is hung under Library in the
 * extras, so 'First stories' gets the id 'extras_1_0'.
 */
export const demoLibrary: Contents = {
  'First stories': [lostKite, slowTurtle],
  Journeys: [nightTrain],
}

/** A second, smaller product: exercises of the first, put together for the language room. */
const speakingCourses: Contents = {
  'Good ears': {
    Sounds: {
      'Long and short': [oneSoundApart, shipOrSheep],
      'Numbers and names': [numbersAndNames],
    },
    Messages: { 'On the telephone': [difficultWords, telephoneMessage] },
  },
  'Clear voices': {
    'Out and about': { Shopping: [askingPolitely, atTheBookshop], Travelling: [ticketOffice] },
  },
}

/**
 * The same books as in the first product may stand in another order, since a book's place is set
 * by its shelf: nightTrain comes first here.
 */
const speakingLibrary: Contents = { 'To read aloud': [nightTrain, lostKite] }

/**
 * Turns one name and what lies under it into a node. The id is the path of places from the root:
 * 'Sounds and letters' is the second lesson in the first unit of the first course, hence
 * 'courses_0_0_1'. Inserting a name before others therefore changes the ids of those after it, and
 * of everything below them apart from the assets.
 */
function nodeOf(id: string, value: string, contents: Contents | DemoAsset[]): CourseNode {
  // An array marks the end of the names. An empty array still gives a class without assets, while
  // an empty object gives a plain node without children.
  if (Array.isArray(contents)) {
    // Assets keep their own uid as id, so an exercise has the same id in both products. The place
    // within the lesson goes into ind, from 0: in 'Sounds and letters', missingLetter has 0 and
    // oneSoundApart 1.
    const assets = contents.map((asset, ind) => ({ id: asset.asset_uid, value: asset.asset_name, ind }))
    return { id, value, isClass: true, data: assets }
  }
  // Object.entries keeps names in the order written, except that keys that look like whole numbers
  // would come first and shift the places.
  const children = Object.entries(contents).map(([name, under], place) => nodeOf(`${id}_${place}`, name, under))
  return { id, value, isClass: false, data: children }
}

/**
 * Adds the course tree to what a site keeps about a product.
 */
export type DemoProduct = SiteProduct & { courseJson: CourseJson }

/**
 * Both products start from the roots 'courses' and 'extras', so the ids of their nodes coincide. A
 * node id identifies a node only together with its productId.
 */
function productOf(productId: string, productName: string, lessons: Contents, shelves: Contents): DemoProduct {
  // Manuals is empty but holds the first place, which makes the Library 'extras_1'. Leaving it out
  // would change the id of every shelf.
  const extras = nodeOf('extras', 'Extras', { Manuals: {}, Library: shelves })
  // The courses come first and the extras second. The root of the courses bears the name of the
  // product.
  const courseJson = { data: [nodeOf('courses', productName, lessons), extras] }
  return { productId, productName, productVersion: '1.0', courseJson }
}

/**
 * Has a name of its own because assignments.ts writes its productId into every task.
 */
export const demoProduct = productOf('first-steps-in-english', 'First Steps in English', demoCourses, demoLibrary)

/**
 * The second product reuses assets of the first, the same objects and not copies, so a change to
 * an exercise shows in both.
 */
export const demoProducts = [
  demoProduct,
  productOf('listen-and-speak', 'Listen and Speak', speakingCourses, speakingLibrary),
]
