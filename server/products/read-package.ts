/*
 * Opens a package, runs a piece of work on its files and closes it once that work has settled. A
 * whole package is put together from its JSON texts and the checksums of its media; a second way
 * in takes the product record alone. `files.sizes` tells which paths exist and how large they are,
 * so a text that is missing or too large is refused before it is read.
 */
import { text } from 'node:stream/consumers'
import { checkValue } from '../database/records'
import { parseJson } from '../files/json-file'
import { openPackage, type PackageFiles } from './package-files'
import {
  checksumOf,
  fault,
  type MediaFile,
  type PackageText,
  type ProductPackage,
  ProductRecord,
} from './product-package'

const MOST_TEXT_MEGABYTES = 200

/** The package in a folder or a .zip. Every file is read to its end, so that a damaged one shows now. */
export function readPackage(place: string): Promise<ProductPackage> {
  return withFiles(place, async (files) => ({
    product: await readText(files, 'product'),
    course: await readText(files, 'course'),
    assets: await readText(files, 'assets'),
    words: files.sizes.has('words.json') ? await readText(files, 'words') : [],
    media: await listMedia(files, 'media/'),
    origin: place,
  }))
}

/** Which product a package holds, without reading the rest. */
export async function readProductRecord(place: string): Promise<ProductRecord> {
  const record = await withFiles(place, (files) => readText(files, 'product'))
  checkValue(ProductRecord, record, 'product.json')
  return record
}

export async function listMedia(files: PackageFiles, folder = ''): Promise<MediaFile[]> {
  const media: MediaFile[] = []
  for (const path of files.sizes.keys()) {
    if (!path.startsWith(folder)) continue
    // With the folder `media/`, `media/a/b.png` gets the path `a/b.png`. The files are read one
    // after another.
    media.push({ path: path.slice(folder.length), sha256: await checksumOf(files.read(path)) })
  }
  return media
}

export async function withFiles<Answer>(
  place: string,
  work: (files: PackageFiles) => Promise<Answer>,
): Promise<Answer> {
  const files = await openPackage(place)
  // Closes after success and failure alike. `work` has to return a promise: if it threw at once,
  // `close` would not be reached.
  return work(files).finally(files.close)
}

async function readText<Name extends PackageText>(files: PackageFiles, name: Name): Promise<ProductPackage[Name]> {
  const file = `${name}.json`
  const size = files.sizes.get(file)
  if (size === undefined) throw fault(file, 'is missing')
  // Exactly 200 * 1,048,576 = 209,715,200 bytes still pass; one byte more is refused.
  if (size > MOST_TEXT_MEGABYTES * 2 ** 20) throw fault(file, `is larger than ${MOST_TEXT_MEGABYTES} MB`)
  return parseJson(file, await text(files.read(file)))
}
