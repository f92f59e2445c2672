import { Type, type Static } from '@feathersjs/typebox'
import { stored } from '../stored'

/** A media file that a product needs. */
export const MediaItem = Type.Object({
  ...stored,
  file: Type.String(),
  kind: Type.String(),
  /** Whether the file is on this server. */
  status: Type.Boolean(),
})
export type MediaItem = Static<typeof MediaItem>
