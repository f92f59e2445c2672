import { Type, type Static } from '@feathersjs/typebox'
import { stored } from '../stored'

/** A node of the course tree: `isClass` true = lesson or shelf, false = group, absent = an asset, whose uid is `id`. */
export interface CourseNode {
  id: string
  value: string
  data?: CourseNode[]
  isClass?: boolean
  props?: { source?: string }
  name?: string
  ind?: number
}

/** The courses, then the library as second entry of the second node. */
export interface CourseJson {
  data: CourseNode[]
}

/** A version of a product; `course_data` is its `CourseJson` as text. */
export const Product = Type.Object({
  ...stored,
  productId: Type.String(),
  productVersion: Type.String(),
  productName: Type.String(),
  description: Type.String(),
  cals: Type.String(),
  course_data: Type.String(),
})
export type Product = Static<typeof Product>
