import { libraryRoot } from '@records/content/course-tree'
import { findCourseTree, findSiteProducts } from '@/api/products'
import type { ScreenParameters } from '@/store/screen-parameters'

/** The books of the school's first product, if it has any. */
export async function findLibrary(): Promise<ScreenParameters['coursedynamic'] | undefined> {
  const [product] = await findSiteProducts()
  const coursedata = product && libraryRoot(await findCourseTree(product))
  return coursedata && { product, coursedata, pagename: 'Books', inLibrary: true }
}
