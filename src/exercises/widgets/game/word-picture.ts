import { mediaAddress } from '@/components/media/media-address'
import type { WordTile } from './word-tiles'

/** The word's picture, or the one that stands in for it. */
export const pictureOf = ({ media }: WordTile): string =>
  mediaAddress('words_media/image', media.image) || 'statics/wsp1.png'
