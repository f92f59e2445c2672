/*
 * Defines a read-along conversation between two speakers, with its words timed by narrated.
 */
import { type DemoAsset, media } from '../demo-asset'
import { narrated } from '../narrated'

/**
 * The number before each line is the speaker's place in members: 0 is the girl, 1 the old man.
 * Times are matched to words by position across all lines. The first line has nine words, so the
 * tenth time belongs to "Yes,". Adding or dropping a word would shift all later times. members is
 * added beside the media and words that narrated returns.
 */
export const atTheLibrary: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-00000000a102',
  asset_name: 'At the library',
  tags: ['A1', 'listening', 'everyday English'],
  content: {
    content: {
      info: { asset_type_alias: 'RA', asset_subtype: '66b5ce8d-1584-4b26-bb0e-4c44d283805d', duration: '01:00' },
      epage: {
        instruction: { text: 'Listen to Mina and the librarian. Press a word to hear it again.', media: media() },
        options: {
          content: [
            {
              allow_record: '',
              data: {
                ...narrated(
                  'at-the-library.mp3',
                  [0, 'Good morning. Do you have a book about tigers?'],
                  [1, 'Yes, we do. Look on the shelf by the window.'],
                  [0, 'I like this one. How long may I keep it?'],
                  [1, 'For two weeks. May I see your card, please?'],
                  [0, 'Here it is. Thank you very much!'],
                  [1, 'You are welcome. Enjoy your book!'],
                ),
                members: [{ image: 'girl-medium.svg' }, { image: 'old-man-medium.svg' }],
              },
            },
          ],
        },
      },
    },
  },
}
