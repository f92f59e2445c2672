import type { CourseJson, CourseNode } from '@records/product'
import { rooftopGardenChoice } from './assets/comprehension-rooftop-garden-choice'
import { rooftopGardenTrueFalse } from './assets/comprehension-rooftop-garden-true-false'
import { theFinal } from './assets/context-information-the-final'
import { ticketOffice } from './assets/conversation-ticket-office'
import type { DemoAsset } from './assets/demo-asset'
import { difficultWords } from './assets/dictation-difficult-words'
import { telephoneMessage } from './assets/dictation-telephone-message'
import { opposites } from './assets/dragged-gaps-opposites'
import { atOnIn } from './assets/dropdown-gaps-at-on-in'
import { littleWords } from './assets/insert-element-little-words'
import { missingLetter } from './assets/insert-element-missing-letter'
import { bedtimeStory } from './assets/jumbled-words-bedtime-story'
import { askingPolitely } from './assets/multiple-choice-asking-politely'
import { flyingAnimals } from './assets/multiple-choice-flying-animals'
import { foodFromTrees } from './assets/multiple-choice-food-from-trees'
import { oneSoundApart } from './assets/picture-pairs-one-sound-apart'
import { atTheBookshop } from './assets/recording-at-the-bookshop'
import { rooftopGardenReading } from './assets/recording-rooftop-garden'
import { newNeighbour } from './assets/select-word-new-neighbour'
import { numbersAndNames } from './assets/sound-pairs-numbers-and-names'
import { betterWords } from './assets/thesaurus-better-words'
import { seedToSunflower } from './assets/true-false-seed-to-sunflower'
import { shipOrSheep } from './assets/true-false-select-ship-or-sheep'
import { capitalLetters } from './assets/typed-gaps-capital-letters'
import { sundayAtTheLake } from './assets/typed-gaps-sunday-at-the-lake'

/** What stands under a name: courses hold units, units hold lessons, lessons hold assets. */
type Contents = { [name: string]: Contents | DemoAsset[] }

const courses: Contents = {
  'First words': {
    'Words and pictures': {
      'Animals and food': [flyingAnimals, foodFromTrees],
      'Sounds and letters': [missingLetter, oneSoundApart],
    },
    'First sentences': {
      'Big and small': [opposites, capitalLetters, bedtimeStory],
    },
  },
  'Everyday English': {
    'Listen closely': {
      'Sounds that are easy to mix up': [shipOrSheep, numbersAndNames, difficultWords],
    },
    'Tell me about it': {
      'What happened?': [seedToSunflower, sundayAtTheLake],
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
    },
  },
}

function nodeOf(id: string, value: string, contents: Contents | DemoAsset[]): CourseNode {
  if (Array.isArray(contents)) {
    const assets = contents.map((asset, ind) => ({ id: asset.asset_uid, value: asset.asset_name, ind }))
    return { id, value, isClass: true, data: assets }
  }
  const children = Object.entries(contents).map(([name, under], place) => nodeOf(`${id}_${place}`, name, under))
  return { id, value, isClass: false, data: children }
}

export const demoProduct = {
  productId: 'first-steps-in-english',
  productName: 'First Steps in English',
  productVersion: '1.0',
}

export const demoCourseTree: CourseJson = { data: [nodeOf('courses', demoProduct.productName, courses)] }
