import { open, readFile, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { Context, Middleware } from 'koa'
import send from 'send'
import { QUICK } from '../access/requests/pack-answers'
import { type FoundFile, findInstalledFile } from './installed-file'
import { mediaType } from './media-type'
import type { FilePlaces } from './places'

/** Sounds, pictures and films by their address, in parts where a player asks for a part. None waits for the database. */
export function serveFiles(places: FilePlaces): Middleware {
  return async (context, next) => {
    const [area, ...names] = namesIn(context.url)
    if (!/^(GET|HEAD)$/.test(context.method) || (area !== 'media' && area !== 'branding_media')) return next()

    const installed = await findInstalledFile(area === 'media' ? places.media : places.branding, ...names)
    if (installed) return sendFile(context, installed, { maxAge: '1h' })

    const upload = area === 'media' ? await findUploadedFile(names) : undefined
    if (upload) {
      context.type = upload.type
      return sendFile(context, upload, { maxAge: '1y', immutable: true })
    }
    context.status = 404
  }

  async function findUploadedFile([shelf, id, ...more]: string[]) {
    if (!id || more.length) return undefined
    const file = await findInstalledFile([places.uploads], id)
    const type = file && mediaType(await firstBytes(file))
    const isOnShelf = shelf === 'userUploadedData' || (shelf === 'image' && type?.startsWith('image/'))
    return type && isOnShelf ? { ...file, type } : undefined
  }
}

async function firstBytes({ folder, path }: FoundFile): Promise<Buffer> {
  const file = await open(join(folder, path))
  const { buffer } = await file.read(Buffer.alloc(16)).finally(() => file.close())
  return buffer
}

/** "." and ".." are resolved as a browser does it, before the codes of the single names are read. */
export function namesIn(url: string) {
  try {
    return new URL(url, 'http://site').pathname.slice(1).split('/').map(decodeURIComponent)
  } catch {
    return []
  }
}

async function sendFile(context: Context, { folder, path }: FoundFile, caching: send.SendOptions) {
  context.set({
    // Pages of the other ports, the phone app and the desktop shell read files too; none is protected by a session.
    'Access-Control-Allow-Origin': '*',
    'X-Content-Type-Options': 'nosniff',
    // A drawing opened in a window of its own runs no script.
    'Content-Security-Policy': 'sandbox',
  })
  context.status = 200
  if (/\.svg$/i.test(path)) {
    context.vary('Accept-Encoding')
    // A part that is asked for is one of the file as it lies there.
    const isWhole = !context.get('Range')
    if (isWhole && context.acceptsEncodings('gzip', 'identity') === 'gzip')
      return sendDrawing(context, join(folder, path))
  }
  context.respond = false
  await new Promise<void>((resolve) => {
    context.res.once('close', resolve)
    send(context.req, encodeURI(path), { root: folder, index: false, ...caching }).pipe(context.res)
  })
}

/**
 * Drawings are texts, and travel in a third. 200 KB cost 4 ms beside all other work, and each browser asks once in an hour:
 * no need to keep them compressed.
 */
async function sendDrawing(context: Context, file: string) {
  const { size, mtime } = await stat(file)
  context.set('Cache-Control', 'public, max-age=3600')
  context.lastModified = mtime
  context.etag = `W/"${size.toString(16)}-${mtime.getTime().toString(16)}"`
  if (context.fresh) {
    context.status = 304
    return
  }
  context.type = 'svg'
  context.set('Content-Encoding', 'gzip')
  context.body = await promisify(gzip)(await readFile(file), QUICK)
}
