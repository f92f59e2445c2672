import { StringEnum, Type, type Static } from '@feathersjs/typebox'
import { Nullable, storedPerSite } from '../stored'

export const TaskMediaItem = Type.Object({
  uid: Type.String(),
  instruction: Type.String(),
  mediaType: StringEnum(['image', 'audio', 'video']),
  /** "/userUploadedData/" and the upload's id. */
  mediaurl: Type.String(),
})
export type TaskMediaItem = Static<typeof TaskMediaItem>

/** A list of exercises, one book, or a list of a teacher's own media, made once and assigned as often as wanted. */
export const Task = Type.Object({
  ...storedPerSite,
  uid: Type.String(),
  title: Type.String(),
  description: Nullable(Type.String({ maxLength: 100 })),
  remarks: Nullable(Type.String()),
  created_by: Type.String(),
  tags: Nullable(Type.Object({ tags: Type.Array(Type.Unknown()) })),
  tasktype: StringEnum(['assets', 'library', 'media']),
  /** Null for media. */
  product_uid: Nullable(Type.String()),
  /** Asset ids in the order played, `evaluationExe` those that a teacher evaluates; or the media. */
  data1: Type.Object({
    exersices: Type.Optional(Type.Array(Type.String())),
    evaluationExe: Type.Optional(Type.Array(Type.String())),
    media: Type.Optional(Type.Array(TaskMediaItem)),
  }),
  /** Whole seconds. */
  estimated_time: Type.Integer(),
  isDeleted: Type.Boolean(),
})
export type Task = Static<typeof Task>
