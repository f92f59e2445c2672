import type { AssetContent, Flag } from '@records/content/asset-content'
import { isOn } from '@records/is-on'
import type { Narration } from '@records/content/timed-word'
import { rowsOf } from '@/exercises/contract/contract'

export interface BookBlock {
  container?: string
  title?: string
  /** On a page to read along with, it comes with its sound. */
  text?: string | Narration
  /** Layout words. */
  attribute?: string
  image?: string
  video?: string
  audio?: string
}

export interface BookPage {
  /** A picture, or "" for plain paper. Without it the page stays empty. */
  background?: string
  controls?: { read_along?: Flag; record?: Flag; play_pause?: Flag }
  page?: BookBlock[]
}

export interface Book {
  display?: string
  name?: string
  author?: string
  coverimg?: string
  /** As a style declares it: "font-size: 1vw". */
  fontsize?: string
  pagination?: string
  show_page_numbers?: Flag
  show_footer?: Flag
  pages: BookPage[]
}

export const bookOf = (item: AssetContent): Book => ({ pages: [], ...rowsOf<{ book?: Partial<Book> }>(item)[0]?.book })

/** The cover is 0 and the book's pages follow from 1. Spreads need an even number: an empty page may end them. */
export function pageList({ pages, display }: Book): (BookPage | 'cover' | 'empty' | 'back cover')[] {
  const filler = display === 'double' && pages.length % 2 ? ['empty' as const] : []
  return ['cover', ...pages, ...filler, 'back cover']
}

export const isRecordable = (page: BookPage): boolean => isOn(page.controls?.record)

/** The numbers, from 1, of the pages that the learner reads aloud. The entry of page k in a record is k - 1. */
export const recordablePages = ({ pages }: Book): number[] =>
  pages.flatMap((page, place) => (isRecordable(page) ? place + 1 : []))
