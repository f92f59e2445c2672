import type { Database } from '../database/connection'
import { json, sql } from '../database/sql'
import type { ProductPackage } from './product-package'

/** The exercises of other products that a package would change: an author may have copied one with its uid. */
export async function findReplaced(database: Database, { product, assets }: ProductPackage): Promise<string[]> {
  const rows = await database.rows<{ line: string }>(sql`
    SELECT DISTINCT concat('  ', kept.asset_name, ' (', other."productName", ')') AS line
    FROM jsonb_to_recordset(${json(assets)}) AS offered (asset_uid text, content jsonb)
    JOIN assets AS kept USING (asset_uid)
    JOIN products AS other ON other.contents -> 'assets' ? kept.asset_uid AND other."productId" <> ${product.productId}
    WHERE kept.content <> offered.content ORDER BY line`)
  return rows.map(({ line }) => line)
}
