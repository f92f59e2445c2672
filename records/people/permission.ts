/*
 * Describes a permission as it is stored for a site, with the static type derived from the schema.
 */
import { Type, type Static } from '@feathersjs/typebox'
import { Nullable, storedPerSite } from '../stored'

export const Permission = Type.Object({
  ...storedPerSite,
  uid: Type.String(),
  title: Type.String(),
  created_by: Nullable(Type.String()),
})
export type Permission = Static<typeof Permission>
