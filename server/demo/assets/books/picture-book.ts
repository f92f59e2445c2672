import { type DemoAsset, media } from '../demo-asset'
import { narrated } from '../narrated'

interface Story {
  asset_uid: string
  name: string
  cover: string
  duration: string
  display: 'double' | 'single'
  /** How its pages are heard: with each word lit, or simply told. */
  voice: 'read along' | 'told'
  /** The numbers of the pages that the learner reads aloud. */
  toRecord: number[]
  /** A picture and what is told under it. */
  pages: [image: string, text: string][]
}

/** A book with a picture and a few lines on every page. */
export function pictureBook({ asset_uid, name, cover, duration, display, voice, toRecord, pages }: Story): DemoAsset {
  function pageOf([image, text]: Story['pages'][number], place: number) {
    const audio = `${name.toLowerCase().replaceAll(' ', '-')}-${place + 1}.mp3`
    const picture = { image, attribute: 'container-large containerBand center' }
    const isTold = voice === 'told'
    return {
      background: '',
      controls: { read_along: !isTold, record: toRecord.includes(place + 1), play_pause: isTold },
      page: isTold ? [{ text, audio, attribute: 'center' }, picture] : [picture, { text: narrated(audio, text) }],
    }
  }

  const book = {
    display,
    name,
    author: 'First Steps in English',
    coverimg: cover,
    headerimg: cover,
    fontsize: 'font-size: 24px',
    pagination: 'show',
    show_page_numbers: true,
    show_footer: true,
    pages: pages.map(pageOf),
  }
  const text = `Listen to the story. Then read ${toRecord.map((page) => `page ${page}`).join(' and ')} aloud.`
  return {
    asset_uid,
    asset_name: name,
    tags: ['A1', 'story'],
    content: {
      content: {
        info: { asset_type_alias: 'BOOK', duration },
        epage: { instruction: { text, media: media() }, options: { content: [{ book }] } },
      },
    },
  }
}
