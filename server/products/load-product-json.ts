import type { OpenCall } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { provideFirstProduct } from './updates'

/** The course tree of a product, as text. Asked for during set-up, the product is fetched first. */
export const loadProductJson = (site: SiteServer) => ({
  async find(call: OpenCall) {
    if (!call.caller) await provideFirstProduct(site, call)
    const { productId, productVersion } = call.query
    return site.database.rows(sql`
      SELECT course_data FROM products
      WHERE "productId" = ${String(productId)} AND "productVersion" = ${String(productVersion)}`)
  },
})
