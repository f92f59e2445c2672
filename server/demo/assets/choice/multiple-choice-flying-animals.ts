/*
 * Asks one question with four animals as answers, each with a picture and a recording, so that it
 * can be solved by ear and eye.
 */
import { type DemoAsset, media } from '../demo-asset'

/**
 * Sound sits at three levels: global_object for the task, the question's own media, and each
 * answer's media. Only the parrot is true. Text, image and audio of an answer name the same
 * animal, so replace all three together.
 */
export const flyingAnimals: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000000101',
  asset_name: 'Which animal can fly?',
  tags: ['A1', 'animals'],
  content: {
    content: {
      info: { asset_type_alias: 'MC', duration: '00:30' },
      epage: {
        instruction: { text: 'Look at the pictures and choose the right answer.', media: media() },
        global_object: { media: { audio: 'look-at-the-pictures.mp3' } },
        options: {
          question: { text: 'Which animal can fly?', media: media({ audio: 'which-animal-can-fly.mp3' }) },
          content: [
            { text: 'the elephant', answer: false, media: media({ image: 'elephant.svg', audio: 'the-elephant.mp3' }) },
            { text: 'the rabbit', answer: false, media: media({ image: 'rabbit.svg', audio: 'the-rabbit.mp3' }) },
            { text: 'the parrot', answer: true, media: media({ image: 'parrot.svg', audio: 'the-parrot.mp3' }) },
            { text: 'the turtle', answer: false, media: media({ image: 'turtle.svg', audio: 'the-turtle.mp3' }) },
          ],
        },
      },
    },
  },
}
