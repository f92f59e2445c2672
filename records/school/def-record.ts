import { StringEnum, Type, type Static } from '@feathersjs/typebox'
import { CalendarDay, Nullable, storedPerSite } from '../stored'
import { SiteConfig } from './site-config'
import type { CourseJson } from '../content/product'

/** School, standard or division. A child's id is its parent's id, "_" and a tail of its own. */
export interface ClassNode {
  id: string
  /** A number where the enumeration had no name left. */
  value: string | number
  /** True for a division: the level that learners belong to. */
  isClass: boolean
  children: ClassNode[]
  child_enum: string
  enum?: string
  header?: 'root' | 'child' | 'leaf'
}

const ClassNode = Type.Recursive((Child) =>
  Type.Object({
    id: Type.String(),
    value: Type.Union([Type.String(), Type.Integer()]),
    isClass: Type.Boolean(),
    children: Type.Array(Child),
    child_enum: Type.String(),
  }),
)

/** One entry: the school. */
export const ClassHierarchy = Type.Object({ children: Type.Array(Type.Unsafe<ClassNode>(ClassNode)) })
export type ClassHierarchy = Static<typeof ClassHierarchy>

/** Names for standards and divisions to take in turn. */
export const Enumeration = Type.Object({
  id: Type.String(),
  name: Type.String(),
  description: Type.String(),
  type: StringEnum(['Global', 'Custom']),
  data: Type.Array(Type.String()),
})
export type Enumeration = Static<typeof Enumeration>

const SiteStatus = Type.Object({
  learners: Type.Boolean(),
  products: Type.Boolean(),
  /** False while a term is stopped: only in-charge and staff may sign in. */
  isSchoolReady: Type.Boolean(),
  isHierarchyFrozen: Type.Boolean(),
})

export const AcademicTerm = Type.Object({
  id: Type.String(),
  name: Type.String(),
  start_date: CalendarDay,
  end_date: CalendarDay,
  active: Type.Boolean(),
})
export type AcademicTerm = Static<typeof AcademicTerm>

/** Which divisions see a product. In a school that has such entries, no class sees a product without one. */
export const ProductToClass = Type.Object({
  productId: Type.String(),
  productName: Type.String(),
  productVersion: Type.Optional(Type.String()),
  assignedTo: StringEnum(['all', 'selection']),
  assignedClass: Type.Optional(Type.Array(Type.String())),
})
export type ProductToClass = Static<typeof ProductToClass>

export const InstalledProduct = Type.Object({
  productId: Type.String(),
  version: Type.String(),
  coursejson: Type.Unsafe<CourseJson>(Type.Object({})),
})
export type InstalledProduct = Static<typeof InstalledProduct>

/** The kinds of definitions and what each holds; a school has at most one record of each. */
export const keydataOf = {
  site_config: SiteConfig,
  class_hierarchy: ClassHierarchy,
  enumeration: Type.Array(Enumeration),
  status: SiteStatus,
  /** Oldest first. */
  academicTerm: Type.Array(AcademicTerm),
  product_to_class: Type.Array(ProductToClass),
  product: Type.Array(InstalledProduct),
  permissionSet: Type.Unknown(),
  tags: Type.Object({ tags: Type.Array(Type.Object({ key: Type.String(), value: Type.String() })) }),
}
export type KeyId = keyof typeof keydataOf

export const DefRecord = Type.Object({
  ...storedPerSite,
  uid: Type.String(),
  keyid: Type.Unsafe<KeyId>(Type.String({ enum: Object.keys(keydataOf) })),
  keydata: Nullable(Type.Unknown()),
})

/** A definition of the school: `DefRecord<'status'>` carries a `SiteStatus`. */
export type DefRecord<K extends KeyId = KeyId> = Omit<Static<typeof DefRecord>, 'keyid' | 'keydata'> & {
  keyid: K
  keydata: Static<(typeof keydataOf)[K]>
}
