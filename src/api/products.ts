import type { Asset } from '@records/content/asset'
import { courseRoot } from '@records/content/course-tree'
import type { CourseJson } from '@records/content/product'
import { productsOfClasses } from '@records/school/products-of-classes'
import type { SiteProduct } from '@records/school/site-config'
import { hasRole } from '@/store/who'
import { findDefinition, findOwnProfile } from './school-records'
import { app } from './server-client'
import type { Query } from './services'

export async function findSiteProducts(): Promise<SiteProduct[]> {
  return (await findDefinition('site_config'))?.keydata.products ?? []
}

export const productOptions = (products: SiteProduct[] = []) =>
  products.map(({ productId, productName }) => ({ value: productId, label: productName }))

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

/** By product and version: on a phone's line a large one is under way for half a minute, and all other calls wait. */
let courseTrees = new Map<string, CourseJson>()

/** When a session ends, and when this page has installed a product. */
export const forgetCourseTrees = () => void (courseTrees = new Map())

export async function findCourseTree({ productId, productVersion }: SiteProduct): Promise<CourseJson | undefined> {
  // What arrives after these have been forgotten is forgotten with them.
  const known = courseTrees
  const key = JSON.stringify([productId, productVersion])
  const tree = known.get(key) ?? (await loadCourseTree({ productId, productVersion }))
  if (tree && courseRoot(tree)?.data?.length) known.set(key, tree)
  return tree
}

async function loadCourseTree(query: Pick<SiteProduct, 'productId' | 'productVersion'>) {
  const [product] = await app.service('load-product-json').find({ query })
  return product && (JSON.parse(product.course_data) as CourseJson)
}

/** The newest version of each of these assets, by uid; one that the school does not have is missing. */
export function findAssets(uids: string[], $select?: (keyof Asset)[]): Promise<Map<string, Asset>> {
  return findNewest({ asset_uid: uids, $select })
}

/** The same for all exercises of these tasks. */
export const findAssetsOfTasks = (uids: string[]) => findNewest({ ofTasks: uids })

async function findNewest(query: Query): Promise<Map<string, Asset>> {
  const newestFirst = await app.service('assets').find({ query: { ...query, $limit: -1 } })
  return new Map(newestFirst.reverse().map((asset) => [asset.asset_uid, asset]))
}
