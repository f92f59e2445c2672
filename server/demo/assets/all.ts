import { rooftopGardenChoice } from './comprehension-rooftop-garden-choice'
import { rooftopGardenTrueFalse } from './comprehension-rooftop-garden-true-false'
import { theFinal } from './context-information-the-final'
import { ticketOffice } from './conversation-ticket-office'
import type { DemoAsset } from './demo-asset'
import { difficultWords } from './dictation-difficult-words'
import { telephoneMessage } from './dictation-telephone-message'
import { opposites } from './dragged-gaps-opposites'
import { atOnIn } from './dropdown-gaps-at-on-in'
import { littleWords } from './insert-element-little-words'
import { missingLetter } from './insert-element-missing-letter'
import { bedtimeStory } from './jumbled-words-bedtime-story'
import { askingPolitely } from './multiple-choice-asking-politely'
import { flyingAnimals } from './multiple-choice-flying-animals'
import { foodFromTrees } from './multiple-choice-food-from-trees'
import { oneSoundApart } from './picture-pairs-one-sound-apart'
import { atTheBookshop } from './recording-at-the-bookshop'
import { rooftopGardenReading } from './recording-rooftop-garden'
import { newNeighbour } from './select-word-new-neighbour'
import { numbersAndNames } from './sound-pairs-numbers-and-names'
import { betterWords } from './thesaurus-better-words'
import { seedToSunflower } from './true-false-seed-to-sunflower'
import { shipOrSheep } from './true-false-select-ship-or-sheep'
import { capitalLetters } from './typed-gaps-capital-letters'
import { sundayAtTheLake } from './typed-gaps-sunday-at-the-lake'

/** Every asset of the demo school's product, in the order of its course: from first words to whole texts. */
export const demoAssets: DemoAsset[] = [
  flyingAnimals,
  foodFromTrees,
  missingLetter,
  oneSoundApart,
  opposites,
  capitalLetters,
  bedtimeStory,

  shipOrSheep,
  numbersAndNames,
  difficultWords,
  seedToSunflower,
  sundayAtTheLake,
  atOnIn,
  littleWords,
  newNeighbour,

  askingPolitely,
  atTheBookshop,
  ticketOffice,

  rooftopGardenReading,
  rooftopGardenChoice,
  rooftopGardenTrueFalse,
  theFinal,
  telephoneMessage,
  betterWords,
]
