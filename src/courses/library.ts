import { libraryRoot } from '@records/content/course-tree'
import { findCourseTree, findSiteProducts } from '@/api/products'
import { openScreen } from '@/store/screens'

/** Opens the books of the school's first product; answers false when it has none. */
export async function openLibrary(): Promise<boolean> {
  const [product] = await findSiteProducts()
  const coursedata = product && libraryRoot(await findCourseTree(product))
  if (!coursedata) return false
  await openScreen('coursedynamic', { with: { product, coursedata, pagename: 'Books', inLibrary: true } })
  return true
}
