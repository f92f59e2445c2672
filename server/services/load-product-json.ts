/*
 * Answers a query for one product in one version with the matching rows of products, an empty list
 * if there are none.
 */
import type { Database } from '../database/connection'
import { sql } from '../database/sql'
import type { Call } from '../access/caller'

/** The course tree of a product, as text. */
export const loadProductJson = (database: Database) => ({
  find: ({ query: { productId, productVersion } }: Call) =>
    database.rows(sql`
      SELECT course_data FROM products
      WHERE "productId" = ${String(productId)} AND "productVersion" = ${String(productVersion)}`),
})
