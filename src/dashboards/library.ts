/*
 * Finds the books of the school's first product and opens them as a screen. On a hosted server the
 * course JSON is loaded by product id and version, otherwise it comes from the product definition;
 * both give a CourseJson, so openLibrary reads them alike.
 */
import type { CourseJson } from '@records/product'
import type { SiteProduct } from '@records/site-config'
import { findDefinition } from '@/api/school-records'
import { app } from '@/api/server-client'
import { isHostedServer } from '@/api/server-state'
import { openScreen } from '@/store/screens'

/** Opens the books of the school's first product; answers false when it has none. */
export async function openLibrary(): Promise<boolean> {
  const site = await findDefinition('site_config')
  const product = site?.keydata.products[0]
  const courses = product && (await ((await isHostedServer()) ? hostedCourses(product) : installedCourses()))
  // The books are found by position alone, as the second entry within the second entry of the
  // courses. A missing step on the way gives undefined, and with it the answer false.
  const library = courses?.data[1]?.data?.[1]
  if (!library) return false

  await openScreen('coursedynamic', {
    with: {
      coursedata: library,
      pagename: 'Books',
      backdata: library.data ?? [],
      level: 1,
      coursePermission: product?.coursePermissions ?? [],
    },
  })
  return true
}

async function installedCourses(): Promise<CourseJson | undefined> {
  return (await findDefinition('product'))?.keydata[0]?.coursejson
}

async function hostedCourses({ productId, productVersion }: SiteProduct): Promise<CourseJson | undefined> {
  // Only the first row counts. Its course_data is JSON text, which has to be parsed before it
  // matches what installedCourses gives.
  const [product] = await app.service('load-product-json').find({ query: { productId, productVersion } })
  return product && (JSON.parse(product.course_data) as CourseJson)
}
