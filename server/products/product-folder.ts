import { existsSync } from 'node:fs'
import { cp, mkdir, readdir, writeFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { BadRequest, FeathersError } from '@feathersjs/errors'
import { type PackageText, packageTexts, pickWanted, type ProductPackage, type Wanted } from './product-package'
import { readPackage, readProductRecord } from './read-package'

/** The folders and .zip files that look like packages. */
export async function packagesIn(folder: string): Promise<string[]> {
  const names = existsSync(folder) ? await readdir(folder) : []
  return names
    .filter((name) => !name.startsWith('.'))
    .filter((name) => /\.zip$/i.test(name) || existsSync(join(folder, name, 'product.json')))
    .map((name) => join(folder, name))
}

/** The package of a product among the folders and .zip files of the local product folder. Their names do not count. */
export async function findLocalPackage(folder: string, wanted: Wanted) {
  const offers = []
  let unreadable: unknown
  for (const place of await packagesIn(folder)) {
    try {
      offers.push({ ...(await readProductRecord(place)), place })
    } catch (error) {
      unreadable = inPackage(place, error)
    }
  }
  const offer = pickWanted(offers, wanted)
  // It may be the very one, or the newest.
  if (unreadable && !(offer && wanted.productVersion)) throw unreadable
  return offer && { productVersion: offer.productVersion, read: () => readPackage(offer.place) }
}

function inPackage(place: string, error: unknown) {
  const name = basename(place)
  return error instanceof FeathersError && !error.message.startsWith(name)
    ? new BadRequest(`${name}: ${error.message}`)
    : error
}

/** Writes a package as a folder of its own inside `folder`, and answers its path. */
export async function writePackage(folder: string, product: ProductPackage, mediaFolder: string): Promise<string> {
  const place = join(folder, `${product.product.productId}-${product.product.productVersion}`)
  await mkdir(place, { recursive: true })
  for (const { path } of product.media) await cp(join(mediaFolder, path), join(place, 'media', path))
  for (const name of Object.keys(packageTexts) as PackageText[]) {
    await writeFile(join(place, `${name}.json`), `${JSON.stringify(product[name], null, 2)}\n`)
  }
  return place
}
