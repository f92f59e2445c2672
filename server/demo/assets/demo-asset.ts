import type { Asset } from '@records/content/asset'
import type { Media } from '@records/content/asset-content'

/** An asset as a product brings it, before the server gives it an id and dates. */
export type DemoAsset = Pick<Asset, 'asset_uid' | 'asset_name' | 'content' | 'tags'>

/** Stored content names all four media, with "" for those that an item lacks. */
export const media = (given: Media = {}): Media => ({ image: '', audio: '', video: '', article: '', ...given })

/** The marker of a gap in an item's text: players look for exactly this form. */
export const gap = (item: number, list: number, value: string) =>
  `<span class="btn btn--small blue" id="btn_${item}_${list}" contenteditable="false">${value}</span>`
