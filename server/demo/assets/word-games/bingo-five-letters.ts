/*
 * Describes a word-making game as plain data: five letters, the eight words to be found in them,
 * and a hint for each word.
 */
import { words } from '../../words'
import { type DemoAsset, media } from '../demo-asset'

/**
 * Wraps one text in the list form that hints take, with 'a1' as its only level.
 */
const hint = (text: string) => [{ level: 'a1', hint: text }]

/**
 * A word under from_wordly is named by its uid in the shared list, and one under others is spelled
 * out. Every word must be made from the letters t, a, c, o and p, each used once at most. "coat"
 * has four letters, which matches number_of_letters, and the rest have three. Three of the eight
 * are enough for minimum_correct_answer.
 */
export const fiveLetters: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000002601',
  asset_name: 'Five letters, many words',
  tags: ['A1', 'spelling'],
  content: {
    content: {
      info: { asset_type_alias: 'BINGO', duration: '03:00' },
      epage: {
        instruction: { text: 'Read the hints and make three of their words.', media: media() },
        global_object: { media: { audio: 'make-three-of-their-words.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            {
              source_groups: [
                {
                  letters: 'tacop',
                  minimum_correct_answer: 3,
                  correct_words: {
                    from_wordly: [
                      { uid: words.coat.uid, hints: hint('You wear it when it is cold.') },
                      { uid: words.cap.uid, hints: hint('You wear it on your head.') },
                    ],
                    others: [
                      { word: 'cat', hints: hint('This animal says miaow.') },
                      { word: 'pot', hints: hint('You cook rice in it.') },
                      { word: 'tap', hints: hint('Water comes out of it.') },
                      { word: 'top', hints: hint('The highest part of a hill.') },
                      { word: 'cot', hints: hint('A small bed for a baby.') },
                      { word: 'act', hints: hint('You do this in a school play.') },
                    ],
                  },
                },
              ],
              number_of_letters: 4,
              dont_repeat_letters: 0,
              change_on_success: 'false',
              include_less_size_words: 1,
              check_time: 1,
            },
          ],
        },
      },
    },
  },
}
