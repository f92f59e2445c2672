import { Type, type Static } from '@feathersjs/typebox'
import { DateTime, Nullable, storedPerSite } from '../stored'

/** How the player behaves for this assignment. */
export const PlayerDefaults = Type.Object({
  noofattempts: Type.Integer({ minimum: 1, maximum: 9 }),
  showgotofunctionality: Type.Boolean(),
  showattemptpopup: Type.Boolean(),
  showpreviousbutton: Type.Boolean(),
  showanswerfunctionality: Type.Boolean(),
  showresetfunctionality: Type.Boolean(),
  shufflefunctionality: Type.Boolean(),
})
export type PlayerDefaults = Static<typeof PlayerDefaults>

/** Tasks given to learners for a span of time. */
export const Assignment = Type.Object({
  ...storedPerSite,
  uid: Type.String(),
  title: Type.String(),
  description: Nullable(Type.String({ maxLength: 100 })),
  remarks: Nullable(Type.String()),
  created_by: Type.String(),
  /** Task ids in the order played. */
  tasks: Type.Object({ tasks: Type.Array(Type.String()) }),
  /** Account ids. */
  learners: Type.Object({ learners: Type.Array(Type.String()) }),
  commences: DateTime,
  expiries: DateTime,
  /** Seconds, at most an hour. */
  estimated_time: Type.Integer({ maximum: 3600 }),
  isexam: Type.Boolean(),
  isDeleted: Type.Boolean(),
  defaults: Nullable(Type.Object({ defaults: PlayerDefaults })),
})
export type Assignment = Static<typeof Assignment>
