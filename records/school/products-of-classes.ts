import type { ProductToClass } from './def-record'
import type { SiteProduct } from './site-config'

/**
 * The products given to at least one of these divisions, in the order in which they were given. Everybody has all of
 * them until the school gives its products to classes, and so has whoever is tied to no classes (null).
 */
export function productsOfClasses(
  products: SiteProduct[],
  given: ProductToClass[] | undefined,
  classes: string[] | null,
): SiteProduct[] {
  if (!given || !classes) return products
  return given
    .filter(({ assignedClass }) => assignedClass?.some((id) => classes.includes(id)))
    .flatMap(({ productId }) => products.find((product) => product.productId === productId) ?? [])
}

/** Whether a division may be given work from a product. */
export function hasProduct(given: ProductToClass[] | undefined, productId: string | null, division: string): boolean {
  return given?.some((entry) => entry.productId === productId && entry.assignedClass?.includes(division)) ?? true
}
