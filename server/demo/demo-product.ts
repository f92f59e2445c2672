import { readdir } from 'node:fs/promises'
import { relative } from 'node:path'
import type { Database } from '../database/connection'
import { insertRecord } from '../database/records'
import { tables } from '../database/tables'
import { demoMedia } from '../files/places'
import { demoAssets } from './assets/all'
import { demoCourseTree, demoProduct } from './course'
import { demoWords } from './words'

/** Installs the product that the demo schools use: its course, assets, words and media. */
export async function installDemoProduct(database: Database): Promise<void> {
  const { productId, productVersion } = demoProduct
  const course_data = JSON.stringify(demoCourseTree)
  await insertRecord(database, tables.products, { productId, productVersion, course_data })
  for (const asset of demoAssets) await insertRecord(database, tables.assets, { ...asset })
  for (const word of demoWords) await insertRecord(database, tables.words, { ...word })

  for (const entry of await readdir(demoMedia, { recursive: true, withFileTypes: true })) {
    if (!entry.isFile()) continue
    const kind = relative(demoMedia, entry.parentPath)
    await insertRecord(database, tables.media, { file: entry.name, kind, status: true })
  }
}
