/*
 * Describes a stored role, whose permission ids lie in a list one level down, under the same key
 * twice.
 */
import { Type, type Static } from '@feathersjs/typebox'
import { Nullable, storedPerSite } from '../stored'

export const Role = Type.Object({
  ...storedPerSite,
  uid: Type.String(),
  title: Type.String(),
  /** Ids of the role's permissions. */
  permissions: Type.Object({ permissions: Type.Array(Type.String()) }),
  created_by: Nullable(Type.String()),
})
export type Role = Static<typeof Role>
