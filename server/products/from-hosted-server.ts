import type { Store } from '../access/site-server'
import { askHostedServer, fetchHostedFile } from '../hosted/call-hosted-server'
import type { handOverProduct, tellChecksums } from './for-schools'
import {
  fault,
  HOSTED_SERVER,
  type MediaFile,
  type MediaSource,
  type ProductPackage,
  type Wanted,
} from './product-package'

/** Undefined where the hosted server has no such product for this school. */
export async function findHostedPackage({ settings }: Store, wanted: Wanted): Promise<ProductPackage | undefined> {
  const offered = await askHostedServer<typeof handOverProduct>(settings, 'product', wanted)
  return offered ? { ...offered, origin: HOSTED_SERVER } : undefined
}

export async function hostedMedia({ settings }: Store, files: MediaFile[]): Promise<MediaSource> {
  // Since the files were listed, a newer version may have replaced some of them there.
  const checksums = await askHostedServer<typeof tellChecksums>(settings, 'media', {
    paths: files.map(({ path }) => path),
  })
  const current = new Map(checksums.map(({ path, sha256 }) => [path, sha256]))
  return {
    async open({ path, sha256 }) {
      const bytes = await fetchHostedFile(settings, `media/${path}`)
      if (!bytes) throw fault(`media/${path}`, 'is missing on the hosted server')
      return { bytes, sha256: current.get(path) ?? sha256 }
    },
  }
}
