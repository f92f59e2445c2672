import { createHash } from 'node:crypto'
import { BadRequest } from '@feathersjs/errors'
import { type Static, Type } from '@feathersjs/typebox'
import type { Asset } from '@records/content/asset'
import type { CourseJson, CourseNode } from '@records/content/product'
import { Nullable } from '@records/stored'
import { WordEntry } from '@records/content/word-entry'
import { checkValue } from '../database/records'
import { isPlainName } from '../files/installed-file'

const Name = Type.String({ minLength: 1 })

export const ProductRecord = Type.Object({
  productId: Name,
  productName: Name,
  /** "1.0", "1.10", "2": compared number by number. */
  productVersion: Type.String({ pattern: '^\\d+(\\.\\d+)*$' }),
  description: Type.Optional(Type.String()),
  /** How many licences it comes with. */
  cals: Type.Optional(Type.Union([Type.String(), Type.Integer()])),
})
export type ProductRecord = Static<typeof ProductRecord>

const Course = Type.Unsafe<CourseJson>(Type.Object({ data: Type.Array(Type.Object({}), { minItems: 1 }) }))

const Assets = Type.Array(
  Type.Object({
    asset_uid: Name,
    asset_name: Type.String(),
    content: Type.Unsafe<Asset['content']>(
      Type.Object({ content: Type.Object({ info: Type.Object({ asset_type_alias: Name }), epage: Type.Object({}) }) }),
    ),
    tags: Type.Optional(Nullable(Type.Unknown())),
  }),
)

const Words = Type.Array(Type.Pick(WordEntry, ['uid', 'word_phrase', 'content']))

/** The texts of a package, each in a JSON file of its name. Beside them stands the folder `media`. */
export const packageTexts = { product: ProductRecord, course: Course, assets: Assets, words: Words }
export type PackageText = keyof typeof packageTexts

export interface MediaFile {
  /** Below the media folder: `audio/the-parrot.mp3`. */
  path: string
  sha256: string
}

/** Where missing files come from. */
export interface MediaSource {
  /** The bytes of a file, and the checksum that they must have. */
  open(file: MediaFile): Promise<{ bytes: AsyncIterable<Uint8Array>; sha256: string }>
  close?(): void
}

/** One version of a product, wherever it comes from. */
export type ProductPackage = { [Text in PackageText]: Static<(typeof packageTexts)[Text]> } & {
  media: MediaFile[]
  /** Where its media are copied from: the path of a package, or `HOSTED_SERVER`. */
  origin: string
}

export const HOSTED_SERVER = 'hosted server'

/** Which version of a product is looked for; without a version, the newest. */
export interface Wanted {
  productId: string
  productVersion?: string
}

export const compareVersions = (one: string, other: string) => one.localeCompare(other, 'en', { numeric: true })

export function pickWanted<Offer extends Required<Wanted>>(offers: Offer[], { productId, productVersion }: Wanted) {
  return offers
    .filter((offer) => offer.productId === productId)
    .filter((offer) => productVersion === undefined || offer.productVersion === productVersion)
    .sort((one, other) => compareVersions(one.productVersion, other.productVersion))
    .at(-1)
}

/** One sentence that names the file and what is wrong with it. */
export const fault = (file: string, what: string) => new BadRequest(`${file} ${what}.`)

/** Refuses a package that would not play, or whose media would lie anywhere but among the media of products. */
export function checkPackage(product: ProductPackage): void {
  for (const [name, schema] of Object.entries(packageTexts)) {
    checkValue(schema, product[name as PackageText], `${name}.json`)
  }
  const assets = uniqueIn('assets.json', product.assets, 'asset_uid')
  uniqueIn('words.json', product.words, 'uid')
  checkNodes(product.course.data, assets)
  for (const { path } of product.media) {
    const steps = path.split('/')
    const isPlace = steps.length > 1 && steps[0] !== 'userUploadedData' && steps.every(isPlainName)
    if (!isPlace) throw fault(`media/${path}`, 'does not lie in a folder of media, such as media/audio')
  }
}

function uniqueIn<Key extends string>(file: string, records: Record<Key, string>[], key: Key): Set<string> {
  const seen = new Set<string>()
  for (const { [key]: uid } of records) {
    if (seen.has(uid)) throw fault(file, `holds ${uid} twice`)
    seen.add(uid)
  }
  return seen
}

function checkNodes(nodes: CourseNode[], assets: Set<string>): void {
  for (const node of nodes) {
    const children = node?.data ?? []
    if (!node || !Array.isArray(children)) throw fault('course.json', 'is no tree of nodes with lists as their data')
    const missing = node.isClass && children.find((child) => child?.isClass === undefined && !assets.has(child?.id))
    if (missing) throw fault('course.json', `names the asset ${missing.id}, which assets.json lacks`)
    checkNodes(children, assets)
  }
}

export async function checksumOf(bytes: AsyncIterable<Uint8Array>): Promise<string> {
  const hash = createHash('sha256')
  for await (const piece of bytes) hash.update(piece)
  return hash.digest('hex')
}
