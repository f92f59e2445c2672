/*
 * Describes a set of four word cards as plain data, drawn wholly from the shared word list.
 */
import { words } from '../../words'
import { type DemoAsset, media } from '../demo-asset'

/**
 * Unlike the other exercises beside it, content is a list of bare uids, not of objects.
 */
export const twoMeanings: DemoAsset = {
  asset_uid: 'a55e7000-0000-4000-8000-000000001601',
  asset_name: 'Words to look at and listen to',
  tags: ['A1', 'vocabulary'],
  content: {
    content: {
      info: { asset_type_alias: 'WORD', duration: '03:00' },
      epage: {
        instruction: { text: 'Look at the words and listen to them.', media: media() },
        options: {
          question: { text: '', media: media() },
          content: [words.watch.uid, words.fly.uid, words.rain.uid, words.thirteen.uid],
        },
      },
    },
  },
}
