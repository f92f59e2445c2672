import type { ProductToClass } from './def-record'
import type { SiteProduct } from './site-config'

type Named = Pick<SiteProduct, 'productId' | 'productName'>

/** The product's entry once the school has these classes: it names them all, unless its own were chosen by hand. */
export function entryOf(
  { productId, productName }: Named,
  stored: ProductToClass[],
  classes: string[],
): ProductToClass {
  const entry = stored.find((known) => known.productId === productId)
  if (entry?.assignedTo === 'selection') return entry
  return { productId, productName, ...entry, assignedTo: 'all', assignedClass: classes }
}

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
    .filter(({ assignedTo, assignedClass }) =>
      // Also for those whom School Setup has left in a class that is gone.
      assignedTo === 'all' ? classes.some(Boolean) : assignedClass?.some((id) => classes.includes(id)),
    )
    .flatMap(({ productId }) => products.find((product) => product.productId === productId) ?? [])
}

/** Whether a division may be given work from a product. */
export function hasProduct(given: ProductToClass[] | undefined, productId: string | null, division: string): boolean {
  return given?.some((entry) => entry.productId === productId && entry.assignedClass?.includes(division)) ?? true
}
