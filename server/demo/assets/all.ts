import { atTheBookshop } from './recording-at-the-bookshop'
import { askingPolitely } from './multiple-choice-asking-politely'
import { bedtimeStory } from './jumbled-words-bedtime-story'
import { capitalLetters } from './typed-gaps-capital-letters'
import type { DemoAsset } from './demo-asset'
import { flyingAnimals } from './multiple-choice-flying-animals'
import { foodFromTrees } from './multiple-choice-food-from-trees'
import { rooftopGardenChoice } from './comprehension-rooftop-garden-choice'
import { rooftopGardenReading } from './recording-rooftop-garden'
import { rooftopGardenTrueFalse } from './comprehension-rooftop-garden-true-false'
import { seedToSunflower } from './true-false-seed-to-sunflower'
import { sundayAtTheLake } from './typed-gaps-sunday-at-the-lake'

/** Every asset of the demo school's product, in the order of its course. */
export const demoAssets: DemoAsset[] = [
  flyingAnimals,
  foodFromTrees,
  capitalLetters,
  bedtimeStory,
  seedToSunflower,
  sundayAtTheLake,
  askingPolitely,
  atTheBookshop,
  rooftopGardenReading,
  rooftopGardenChoice,
  rooftopGardenTrueFalse,
]
