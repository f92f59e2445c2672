/*
 * Hands installed products, and the checksums of media, to the schools that ask this server. A
 * product is put together again from the uids and paths that its installation recorded in
 * `contents`, so the exercises and words come as they are stored now.
 */
import type { Product } from '@records/content/product'
import type { Database } from '../database/connection'
import { json, sql } from '../database/sql'
import type { SchoolCall } from '../hosted/school-call'
import { type Contents, findInstalled } from './install'
import type { MediaFile, ProductPackage, Wanted } from './product-package'

/** A product that the school has, as the hosted server hands it over; null for any other. */
export async function handOverProduct(
  { database, site_uuid }: SchoolCall,
  { productId, productVersion }: Wanted,
): Promise<Omit<ProductPackage, 'origin'> | null> {
  const installed = await findInstalled(database, { productId: String(productId), productVersion })
  // Containment looks at the product's id alone: an entry with further fields, such as a version,
  // matches too. If nothing suitable is installed, the id 0 is looked for instead.
  const [row] = await database.rows<Product & { contents: Contents }>(sql`
    SELECT * FROM products WHERE id = ${installed?.id ?? 0} AND contents IS NOT NULL AND EXISTS (
      SELECT FROM defs WHERE site_uuid = ${site_uuid} AND keyid = 'site_config'
        AND keydata -> 'products' @> ${json([{ productId }])})`)
  if (!row) return null
  const { productName, description, cals, contents } = row
  return {
    product: { productId, productVersion: row.productVersion, productName, description, cals },
    course: JSON.parse(row.course_data),
    assets: await database.rows(
      sql`SELECT asset_uid, asset_name, content, tags FROM assets WHERE asset_uid = ANY(${contents.assets})`,
    ),
    words: await database.rows(sql`SELECT uid, word_phrase, content FROM words WHERE uid = ANY(${contents.words})`),
    media: await checksums(database, contents.media),
  }
}

export const tellChecksums = ({ database }: SchoolCall, { paths }: { paths: string[] }) => checksums(database, paths)

/**
 * Paths that are not listed drop out in the join, so the answer can be shorter than the question
 * and callers must match by path, not by position.
 */
const checksums = (database: Database, paths: string[]) =>
  database.rows<MediaFile>(sql`
    SELECT path, sha256 FROM unnest(${paths}::text[]) AS path JOIN media ON kind || '/' || file = path`)
