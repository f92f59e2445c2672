/*
 * Takes product packages into the database and, on request, makes one the version that a school
 * uses. The package is checked before anything is written; then one transaction compares versions,
 * lists the media and merges the rows. Media are only listed here with the status false, which is
 * what the copying looks for later. Exercises that replace those of other products are reported,
 * not refused.
 */
import { posix } from 'node:path'
import type { Product } from '@records/content/product'
import type { InstalledProduct } from '@records/school/def-record'
import type { Store } from '../access/site-server'
import type { Database } from '../database/connection'
import { column, join, json, raw, sql } from '../database/sql'
import { type Table, tables } from '../database/tables'
import { changeVersion, withEntry } from '../school/school-products'
import { lockDefinition, storeDefinitions } from '../school/stored-definitions'
import { checkPlaces, keepsMedia } from './media-places'
import { reportMissing } from './missing-contents'
import {
  checkPackage,
  compareVersions,
  fault,
  type MediaFile,
  pickWanted,
  type ProductPackage,
  type Wanted,
} from './product-package'
import { findReplaced } from './replaced-exercises'

/** What a version of a product is made of, as the hosted server hands it on. */
export type Contents = Record<'assets' | 'words' | 'media', string[]>

/**
 * Takes a package in, whole or not at all, and lists its media as still to be copied. Nothing is ever removed: running
 * assignments and past attempts name assets, words and files of the versions before.
 */
export async function installPackage(store: Store, offered: ProductPackage): Promise<void> {
  const { database, settings } = store
  checkPackage(offered)
  const { product, course, assets, words, origin } = offered
  const { productId, productVersion, productName, description = '', cals = '' } = product
  // Where no media are kept, none are listed, and `contents` names none either.
  const media = keepsMedia(settings) ? offered.media : []
  const contents: Contents = {
    assets: assets.map(({ asset_uid }) => asset_uid),
    words: words.map(({ uid }) => uid),
    media: media.map(({ path }) => path),
  }

  const replaced = await database.transaction(async () => {
    // One at a time, also among several processes. Readers do not wait.
    await database.rows(raw('LOCK TABLE products IN EXCLUSIVE MODE'))
    // Read only under the lock: otherwise another process could install a newer version between
    // this comparison and the writing. The same version passes, so a package can be installed
    // again.
    const newest = await findInstalled(database, { productId })
    if (newest && compareVersions(productVersion, newest.productVersion) < 0) {
      throw fault('product.json', `names version ${productVersion}, and ${newest.productVersion} is installed already`)
    }
    const present = await database.rows<MediaFile>(
      sql`SELECT kind || '/' || file AS path, sha256 FROM media WHERE status`,
    )
    const here = new Map(present.map(({ path, sha256 }) => [path, sha256]))
    checkPlaces(media, [...here.keys()])
    // Has to come before the merges, which overwrite the stored exercises with the offered ones.
    const found = await findReplaced(database, offered)
    const version = { productId, productVersion, productName, description, cals: String(cals), contents }
    await merge(
      database,
      tables.products,
      ['productId', 'productVersion'],
      [{ ...version, course_data: JSON.stringify(course) }],
    )
    await merge(
      database,
      tables.assets,
      ['asset_uid'],
      assets.map(({ asset_uid, asset_name, content, tags = null }) => ({ asset_uid, asset_name, content, tags })),
    )
    await merge(
      database,
      tables.words,
      ['uid'],
      words.map(({ uid, word_phrase, content }) => ({ uid, word_phrase, content })),
    )
    // A file that is here with the same checksum is left out, or its status would fall back to
    // false and it would be copied again. If 'a/b.png' is here with checksum x1 and x2 is offered,
    // its row gets x2 and waits for a copy. Kind 'a' and file 'b.png' must join to the same path
    // again, as other queries look it up that way.
    await merge(
      database,
      tables.media,
      ['kind', 'file'],
      media
        .filter(({ path, sha256 }) => here.get(path) !== sha256)
        .map(({ path, sha256 }) => ({
          kind: posix.dirname(path),
          file: posix.basename(path),
          sha256,
          origin,
          status: false,
        })),
    )
    return found
  })
  if (replaced.length) {
    console.warn(`${productName} ${productVersion} replaces exercises of other products:\n${replaced.join('\n')}`)
  }
  await reportMissing(store, offered)
}

/** Adds the rows whose key is new, and changes those that differ. */
async function merge(database: Database, table: Table, key: string[], rows: object[]): Promise<void> {
  // The first row decides the columns for all, so every row needs the same fields. That is why
  // missing tags are filled in as null above.
  const names = Object.keys(rows[0] ?? {})
  if (!names.length) return
  const name = column(table.name)
  const offered = sql`jsonb_populate_recordset(NULL::${name}, ${json(rows)}) AS offered`
  const of = (row: string, columns: string[]) =>
    join(
      columns.map((each) => sql`${column(row)}.${column(each)}`),
      ', ',
    )
  const isSame = sql`(${of('kept', key)}) = (${of('offered', key)})`
  const columns = join(names.map(column), ', ')
  // IS DISTINCT FROM counts two nulls as equal, so a row with null tags on both sides stays
  // untouched and keeps its "updatedAt". With <> a change from null to a value would go unnoticed.
  await database.rows(sql`
    UPDATE ${name} AS kept SET (${columns}, "updatedAt") = (${of('offered', names)}, now()) FROM ${offered}
    WHERE ${isSame} AND (${of('kept', names)}) IS DISTINCT FROM (${of('offered', names)})`)
  await database.rows(sql`
    INSERT INTO ${name} (${columns}) SELECT ${columns} FROM ${offered}
    WHERE NOT EXISTS (SELECT FROM ${name} AS kept WHERE ${isSame})`)
}

export async function findInstalled(database: Database, wanted: Wanted) {
  const versions = await database.rows<Pick<Product, 'id' | 'productId' | 'productVersion'>>(
    sql`SELECT id, "productId", "productVersion" FROM products WHERE "productId" = ${wanted.productId}`,
  )
  return pickWanted(versions, wanted)
}

/** Installs a package, and makes it the version that a school uses. Of the school's records nothing else changes. */
export function installForSchool(store: Store, site_uuid: string, offered: ProductPackage): Promise<void> {
  const { database, settings } = store
  return database.transaction(async () => {
    await installPackage(store, offered)
    await changeVersion(store, site_uuid, offered.product)
    // On the hosted server the changed version is enough; elsewhere the course itself is also
    // stored in the school's definition.
    if (settings.hosted) return
    const { productId, productVersion: version } = offered.product
    const course: InstalledProduct = { productId, version, coursejson: offered.course }
    // Locked before it is read, because the whole list is written back: of two installations at
    // once, one could otherwise lose the other's entry. A school without this definition starts
    // from an empty list.
    const known = await lockDefinition(database, site_uuid, 'product')
    await storeDefinitions(database, site_uuid, { product: withEntry(known?.keydata ?? [], course) })
  })
}
