/*
 * Opens a package as a map of sizes by path and a way to stream each file, the same for a folder
 * as for a .zip. Paths are listed once, on opening, while contents are read on demand, so the
 * package must stay in its place until the reading is done. Callers close what they get, which for
 * a .zip frees the open file.
 */
import { createReadStream } from 'node:fs'
import { readdir, stat } from 'node:fs/promises'
import { basename, join, relative, sep } from 'node:path'
import { crc32 } from 'node:zlib'
import { FeathersError } from '@feathersjs/errors'
import yauzl, { type Entry, type ZipFile } from 'yauzl'
import { fault } from './product-package'

/** A small .zip can unpack to more than any disk holds. */
const MOST_UNPACKED_GIGABYTES = 8

/** The files of a folder or of a .zip, read where they lie: nothing is unpacked. */
export interface PackageFiles {
  /** Bytes by path, with "/" between its steps. */
  sizes: Map<string, number>
  /**
   * Damage in a .zip may show only after the last piece has been handed out, so the bytes count as
   * whole only once the loop has ended without an error.
   */
  read(path: string): AsyncIterable<Buffer>
  close(): void
}

export async function openPackage(place: string): Promise<PackageFiles> {
  const found = await stat(place).catch(() => undefined)
  if (!found) throw fault(basename(place), 'is no longer where it was')
  return found.isDirectory() ? openFolder(place) : openZip(place)
}

/** What operating systems leave in folders. */
const isLitter = (path: string) => /(^|\/)(\.|__MACOSX\/)/.test(path)

const isLink = (path: string) => fault(path, 'is a link, and a package holds only files')

export async function openFolder(folder: string): Promise<PackageFiles> {
  const sizes = new Map<string, number>()
  for (const entry of await readdir(folder, { recursive: true, withFileTypes: true })) {
    const file = join(entry.parentPath, entry.name)
    const path = relative(folder, file).replaceAll(sep, '/')
    if (entry.isDirectory() || isLitter(path)) continue
    // A symbolic link is neither folder nor file in this listing, so it ends here.
    if (!entry.isFile()) throw isLink(path)
    sizes.set(path, (await stat(file)).size)
  }
  return { sizes, read: (path) => createReadStream(join(folder, path)), close: () => undefined }
}

async function openZip(file: string): Promise<PackageFiles> {
  let zip: ZipFile | undefined
  try {
    // `autoClose: false` keeps the file open after the last entry is listed, because `read` opens
    // its streams later.
    zip = await yauzl.openPromise(file, { lazyEntries: true, autoClose: false })
    return filesOf(zip, await entriesOf(zip))
  } catch (error) {
    // On failure no `PackageFiles` reaches the caller, so nobody else could close the file.
    zip?.close()
    if (error instanceof FeathersError) throw error
    // The library refuses such names itself.
    const [, outside] = /^(?:invalid relative|absolute) path: (.*)/.exec((error as Error).message) ?? []
    throw outside ? fault(outside, 'lies outside the package') : fault(basename(file), 'is damaged, or no .zip file')
  }
}

async function entriesOf(zip: ZipFile): Promise<Entry[]> {
  const entries: Entry[] = []
  let bytes = 0
  for await (const entry of zip.eachEntry()) {
    const { fileName, externalFileAttributes, uncompressedSize } = entry
    // The Unix mode fills the upper 16 bits, and its top four are the file type: a link's mode
    // 0o120777 leaves 0o12.
    const unixFileType = externalFileAttributes >>> 28
    if (unixFileType === 0o12) throw isLink(fileName)
    bytes += uncompressedSize
    // Adds up the sizes that the entries declare, litter included, before any content is unpacked.
    if (bytes > MOST_UNPACKED_GIGABYTES * 2 ** 30) {
      throw fault(fileName, `makes the package larger than ${MOST_UNPACKED_GIGABYTES} GB`)
    }
    if (!fileName.endsWith('/') && !isLitter(fileName)) entries.push(entry)
  }
  return entries
}

function filesOf(zip: ZipFile, entries: Entry[]): PackageFiles {
  // People pack the folder as often as its contents.
  const top = /^[^/]+\//.exec(entries[0]?.fileName ?? '')?.[0] ?? ''
  // If all names start with `animals/`, 8 characters are cut from each. One file outside that
  // folder, or a first entry without a folder, leaves all paths as they are.
  const from = entries.every(({ fileName }) => fileName.startsWith(top)) ? top.length : 0
  const byPath = new Map(entries.map((entry) => [entry.fileName.slice(from), entry]))

  return {
    sizes: new Map([...byPath].map(([path, entry]) => [path, entry.uncompressedSize])),
    close: () => zip.close(),

    async *read(path) {
      const entry = byPath.get(path)
      if (!entry) throw fault(path, 'is missing')
      let sum = 0
      try {
        for await (const piece of await zip.openReadStreamPromise(entry)) {
          sum = crc32(piece, sum)
          yield piece
        }
      } catch {
        throw fault(path, 'is damaged')
      }
      // A changed byte in an uncompressed entry disturbs no reading; only the sum tells.
      if (sum !== entry.crc32) throw fault(path, 'is damaged')
    },
  }
}
