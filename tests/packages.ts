/*
 * Builds the files of a made-up product as a record from path to content, and packs any such
 * record into a zip in memory. `zipOf` writes the format by hand through `short` and `long`,
 * storing contents uncompressed.
 */
import { crc32 } from 'node:zlib'

/** Contents by path; `{ link }` is a symbolic link. */
export type Files = Record<string, string | Buffer | { link: string }>

/** A product of one lesson, which holds a picture card for each of the animals. */
export function smallPackage(productVersion: string, animals: string[], productId = 'animals'): Files {
  const assets = animals.map((animal) => ({
    asset_uid: animal,
    asset_name: `The ${animal} of ${productVersion}`,
    content: { content: { info: { asset_type_alias: 'AVP' }, epage: {} } },
  }))
  const lesson = { id: 'c_0', value: 'Farm', isClass: true, data: animals.map((id) => ({ id, value: id })) }
  return {
    'product.json': JSON.stringify({ productId, productName: 'Animals', productVersion, description: 'On the farm' }),
    'course.json': JSON.stringify({ data: [{ id: 'c', value: 'Animals', isClass: false, data: [lesson] }] }),
    'assets.json': JSON.stringify(assets),
    ...Object.fromEntries(animals.map((animal) => [`media/audio/${animal} calls.mp3`, `${animal} ${productVersion}`])),
  }
}

/** A .zip that takes every name as it is given, which no packing tool would. */
export function zipOf(files: Files): Buffer {
  const entries: Buffer[] = []
  const directory: Buffer[] = []
  for (const [path, content] of Object.entries(files)) {
    // The `typeof` test comes first because `in` throws on a string, and a Buffer is an object
    // without `link`.
    const isLink = typeof content === 'object' && 'link' in content
    const bytes = Buffer.from(isLink ? content.link : content)
    const name = Buffer.from(path)
    // The local header and the directory entry repeat these fields, so both are built from one
    // value.
    const facts = [short(20, 0x800, 0, 0, 33), long(crc32(bytes), bytes.length, bytes.length), short(name.length, 0)]
    // Must be taken before this entry is pushed: it is where its local header starts. After a
    // first file `a` of 2 bytes it is 30 + 1 + 2 = 33.
    const place = long((isLink ? 0o120777 : 0o100644) * 2 ** 16, Buffer.concat(entries).length)
    directory.push(long(0x02014b50), short(0x314), ...facts, short(0, 0, 0), place, name)
    entries.push(long(0x04034b50), ...facts, name, bytes)
  }
  const count = Object.keys(files).length
  const sizes = long(Buffer.concat(directory).length, Buffer.concat(entries).length)
  return Buffer.concat([...entries, ...directory, long(0x06054b50), short(0, 0, count, count), sizes, short(0)])
}

/**
 * Two bytes a number in the machine's own order, which must be little-endian for a zip.
 */
const short = (...numbers: number[]) => Buffer.from(Uint16Array.from(numbers).buffer)
const long = (...numbers: number[]) => Buffer.from(Uint32Array.from(numbers).buffer)
