/*
 * Builds a board of pictures to be named, three rows of four cells. Every cell comes from a helper
 * that ties the written answer to its picture.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * Takes the hint first and the answer second, so one hint serves many cells: animal('dog') gives
 * the text "An animal", the answer "dog" and the image dog.svg. An answer therefore has to be the
 * name of a picture file too.
 */
const cell = (text: string) => (answer: string) => ({ text, answer, media: media({ image: `${answer}.svg` }) })
const animal = cell('An animal')
const food = cell('We eat it')
const thing = cell('A thing')

/**
 * rows and cols repeat the shape of the content, so change them together.
 */
export const whatIsIt: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000002701',
  asset_name: 'Roll and name it',
  tags: ['A1', 'vocabulary'],
  content: {
    content: {
      info: { asset_type_alias: 'BG', duration: '03:00' },
      epage: {
        instruction: { text: 'Roll the die. Write the name of the picture in small letters.', media: media() },
        global_object: { media: { audio: 'write-the-name-of-the-picture.mp3' } },
        options: {
          question: { text: '', media: media(), rows: 3, cols: 4, singledice: true },
          content: [
            { cols: [animal('dog'), food('mango'), thing('kite'), animal('fish')] },
            { cols: [food('carrot'), animal('monkey'), thing('umbrella'), food('onion')] },
            { cols: [animal('rabbit'), thing('ship'), food('potato'), animal('cat')] },
          ],
        },
      },
    },
  },
}
