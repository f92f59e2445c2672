import type { ProductToClass } from '@records/school/def-record'
import type { SiteProduct } from '@records/school/site-config'

/** One entry for each of the school's products. All but those that were chosen by hand name every class. */
export function entriesForTree(products: SiteProduct[], stored: ProductToClass[], classes: string[]): ProductToClass[] {
  return products.map(({ productId, productName }) => {
    const entry = stored.find((known) => known.productId === productId)
    if (entry?.assignedTo === 'selection') return entry
    return { productId, productName, ...entry, assignedTo: 'all', assignedClass: classes }
  })
}
