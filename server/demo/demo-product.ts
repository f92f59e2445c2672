import { demoMedia } from '../files/places'
import { openFolder } from '../products/package-files'
import type { ProductPackage } from '../products/product-package'
import { listMedia } from '../products/read-package'
import { demoAssets, demoBooks, demoMembers } from './assets/all'
import { demoProducts } from './course'
import { demoWords } from './words'

/** The products of the demo schools as packages. They share their assets, words and media. */
export async function demoPackages(): Promise<ProductPackage[]> {
  const shared = {
    assets: [...new Set([...demoAssets, ...demoBooks, ...demoMembers])],
    words: demoWords,
    media: await listMedia(await openFolder(demoMedia)),
    origin: demoMedia,
  }
  return demoProducts.map(({ courseJson, ...product }) => ({ product, course: courseJson, ...shared }))
}
