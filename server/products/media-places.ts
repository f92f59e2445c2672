import { posix } from 'node:path'
import type { Settings } from '../settings'
import { fault, type MediaFile } from './product-package'

/** A school that plays from the content repository has no copy to wait for. */
export const keepsMedia = ({ mediaEndPoint, hosted }: Settings) => hosted || mediaEndPoint !== 'live'

/** In bytes. A letter of Hindi has three. */
const LONGEST_NAME = 255
const LONGEST_PATH = 1_000

const isTooLong = (path: string) =>
  Buffer.byteLength(path) > LONGEST_PATH || path.split('/').some((name) => Buffer.byteLength(name) > LONGEST_NAME)

const foldersOf = (path: string): string[] => {
  const folder = posix.dirname(path)
  return folder === '.' ? [] : [folder, ...foldersOf(folder)]
}

/** Refuses files that no disk can keep, beside each other or beside those that are `here`. */
export function checkPlaces(media: MediaFile[], here: string[]): void {
  const files = new Set([...here, ...media.map(({ path }) => path)])
  const folders = new Set([...files].flatMap(foldersOf))
  for (const { path } of media) {
    if (isTooLong(path)) throw fault(`media/${path}`, `has a name that is too long: ${LONGEST_NAME} bytes are possible`)
    if (folders.has(path)) throw fault(`media/${path}`, 'cannot be a file: there is a folder of this name')
    const file = foldersOf(path).find((folder) => files.has(folder))
    if (file) throw fault(`media/${path}`, `cannot lie in media/${file}, which is a file`)
  }
}
