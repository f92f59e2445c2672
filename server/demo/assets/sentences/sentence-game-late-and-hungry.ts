/*
 * Describes a timed sentence game as plain data, with columns of words to combine and the full
 * list of sentences that count as answers.
 */
import { words } from '../../words'
import { type DemoAsset, media } from '../demo-asset'

/**
 * Columns refer to the shared words by uid, while the answers are written out, so a new word needs
 * new answers as well. Three subjects times two endings give the six sentences, of which
 * maximum_answers asks for three. "You're" already holds its verb and therefore skips the middle
 * column. A column with child 1 has nested content instead of words, and the widths 35, 25 and 40
 * add up to 100.
 */
export const lateAndHungry: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000041209',
  asset_name: 'Late and hungry',
  tags: ['A1', 'the verb be'],
  content: {
    content: {
      info: { asset_type_alias: 'SFA', duration: '03:00' },
      epage: {
        instruction: {
          text: 'Make three sentences before the time is up. Careful: one word has its verb already!',
          media: media(),
        },
        global_object: { media: { audio: 'make-three-sentences.mp3' } },
        options: {
          question: { text: '', media: media() },
          action: { check_time: 1, play_audio: 1, maximum_answers: 3 },
          content: [
            { child: 0, text: 'Who?', words: [words.she.uid, words.we.uid, words.youAre.uid], beautify: { width: 35 } },
            { child: 0, text: 'Verb', words: [words.is.uid, words.are.uid], beautify: { width: 25 } },
            {
              child: 1,
              text: 'How?',
              beautify: { width: 40 },
              content: [
                { text: 'Time', words: [words.late.uid] },
                { text: 'Feeling', words: [words.hungry.uid] },
              ],
            },
          ],
        },
        answers: ['She is late', 'She is hungry', 'We are late', 'We are hungry', "You're late", "You're hungry"].map(
          (sentence) => ({ sentence }),
        ),
      },
    },
  },
}
