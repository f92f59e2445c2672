import { type DemoAsset, media } from '../demo-asset'

interface Story {
  asset_uid: string
  name: string
  cover: string
  duration: string
  /** A picture and what is told under it. */
  pages: [image: string, text: string][]
}

/** A book with a picture and a few lines on every page; the learner reads the last page aloud. */
export const pictureBook = ({ asset_uid, name, cover, duration, pages }: Story): DemoAsset => ({
  asset_uid,
  asset_name: name,
  tags: ['A1', 'story'],
  content: {
    content: {
      info: { asset_type_alias: 'BOOK', duration },
      epage: {
        instruction: { text: 'Read the story. Then read the last page aloud.', media: media() },
        options: {
          content: [
            {
              book: {
                display: 'double',
                name,
                coverimg: cover,
                headerimg: cover,
                pagination: 'show',
                show_page_numbers: true,
                show_footer: true,
                pages: pages.map(([image, text], place) => ({
                  background: '',
                  controls: { read_along: false, record: place === pages.length - 1, play_pause: false },
                  page: [
                    { image, attribute: 'container-medium center' },
                    { text, attribute: 'center' },
                  ],
                })),
              },
            },
          ],
        },
      },
    },
  },
})
