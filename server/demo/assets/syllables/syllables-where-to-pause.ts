/*
 * Describes a reading exercise as plain data, in which the bars typed into three sentences become
 * the key to where a reader pauses.
 */
import { type DemoAsset, media } from '../demo-asset'
import { brokenAt } from './broken-at'

/**
 * Only the bar is taken out and the space after it stays, so the sentence still reads normally. 'I
 * bought apples| pears| and a melon.' gets the answer [14, 20], the last letters of "apples" and
 * "pears".
 */
export const whereToPause: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000041205',
  asset_name: 'Where do you pause?',
  tags: ['A2', 'reading aloud'],
  content: {
    content: {
      info: { asset_type_alias: 'SB', duration: '02:00', break_by_word: 1 },
      epage: {
        instruction: {
          text: 'Read each sentence aloud. Press the dot wherever you make a short pause.',
          media: media(),
        },
        global_object: { media: { audio: 'press-the-dot-wherever-you-pause.mp3' } },
        options: {
          question: { text: '', media: media() },
          content: [
            'When the bell rang| we ran outside.',
            'I bought apples| pears| and a melon.',
            'If it rains| take your umbrella.',
          ].map((sentence) => brokenAt('|', sentence)),
        },
      },
    },
  },
}
