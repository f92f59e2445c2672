import { StringEnum, Type, type Static } from '@feathersjs/typebox'
import { Nullable, storedPerSite } from '../stored'

/** A file that somebody sent. Its random `id` is its name on the disk and its only protection. */
export const Upload = Type.Object({
  ...storedPerSite,
  id: Type.String(),
  type: StringEnum(['recording', 'profile_pic', 'mediaTask']),
  owner_uid: Nullable(Type.String()),
  mime_type: Type.String(),
  /** Bytes. */
  size: Type.Integer(),
})
export type Upload = Static<typeof Upload>
