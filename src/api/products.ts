import type { Asset } from '@records/content/asset'
import type { CourseJson } from '@records/content/product'
import { productsOfClasses } from '@records/school/products-of-classes'
import type { SiteProduct } from '@records/school/site-config'
import { hasRole } from '@/store/who'
import { findDefinition, findOwnProfile } from './school-records'
import { app } from './server-client'

export async function findSiteProducts(): Promise<SiteProduct[]> {
  return (await findDefinition('site_config'))?.keydata.products ?? []
}

/** The products that whoever is signed in may use. */
export async function findOwnProducts(): Promise<SiteProduct[]> {
  const [products, given, profile] = await Promise.all([
    findSiteProducts(),
    findDefinition('product_to_class'),
    findOwnProfile(),
  ])
  const taught = profile?.class_assigned?.length ? profile.class_assigned : null
  return productsOfClasses(products, given?.keydata, hasRole('learner') ? [profile?.belongs_to ?? ''] : taught)
}

export async function findCourseTree({ productId, productVersion }: SiteProduct): Promise<CourseJson | undefined> {
  const [product] = await app.service('load-product-json').find({ query: { productId, productVersion } })
  return product && (JSON.parse(product.course_data) as CourseJson)
}

/** The newest version of each of these assets, by uid; one that the school does not have is missing. */
export async function findAssets(uids: string[], $select?: (keyof Asset)[]): Promise<Map<string, Asset>> {
  const newestFirst = await app.service('assets').find({ query: { asset_uid: uids, $select, $limit: -1 } })
  return new Map(newestFirst.reverse().map((asset) => [asset.asset_uid, asset]))
}
