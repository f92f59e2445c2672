import { Type, type Static } from '@feathersjs/typebox'
import type { AssetContent } from './asset-content'
import { Nullable, stored } from '../stored'

/** An exercise, a book, a video: what a lesson is made of. The newest record of an `asset_uid` is the valid one. */
export const Asset = Type.Object({
  ...stored,
  asset_uid: Type.String(),
  asset_name: Type.String(),
  content: Type.Unsafe<AssetContent>(Type.Object({})),
  tags: Nullable(Type.Unknown()),
})
export type Asset = Static<typeof Asset>
