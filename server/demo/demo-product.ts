import { readdir } from 'node:fs/promises'
import { relative } from 'node:path'
import type { Database } from '../database/connection'
import { insertRecord } from '../database/records'
import { tables } from '../database/tables'
import { demoMedia } from '../files/places'
import { demoAssets, demoBooks } from './assets/all'
import { demoProducts } from './course'
import { demoWords } from './words'

/** Installs the products that the demo schools use: their courses, assets, words and media. */
export async function installDemoProduct(database: Database): Promise<void> {
  for (const { productId, productVersion, courseJson } of demoProducts) {
    await insertRecord(database, tables.products, {
      productId,
      productVersion,
      course_data: JSON.stringify(courseJson),
    })
  }
  for (const asset of [...demoAssets, ...demoBooks]) await insertRecord(database, tables.assets, { ...asset })
  for (const word of demoWords) await insertRecord(database, tables.words, { ...word })

  for (const entry of await readdir(demoMedia, { recursive: true, withFileTypes: true })) {
    if (!entry.isFile()) continue
    const kind = relative(demoMedia, entry.parentPath)
    await insertRecord(database, tables.media, { file: entry.name, kind, status: true })
  }
}
