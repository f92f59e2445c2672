import { readFile } from 'node:fs/promises'
import { extname, join, normalize } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'
import type { Middleware } from 'koa'

const compress = promisify(brotliCompress)
const packed = new Set(['.html', '.js', '.css', '.svg', '.json', '.wasm', '.ttf'])

const pageHeaders = {
  'Cache-Control': 'no-cache',
  // Service calls and media come from other ports, and in a hosted school from the content repository.
  'Content-Security-Policy':
    "default-src 'self'; script-src 'self' blob: 'wasm-unsafe-eval'; worker-src 'self' blob:; " +
    "style-src 'self' 'unsafe-inline'; font-src 'self' data:; connect-src * data: blob:; " +
    "img-src * data: blob:; media-src * data: blob:; object-src 'none'; base-uri 'self'; frame-ancestors 'self'",
  'Permissions-Policy': 'microphone=(self), camera=(self)',
}

/** The built application. Each file is read and compressed once. */
export function serveClient(folder: string, pageSettings: object): Middleware {
  const files = new Map<string, Promise<{ plain: Buffer; small?: Buffer }>>()

  async function load(path: string) {
    let plain = await readFile(join(folder, path))
    if (path === 'index.html') {
      const settings = JSON.stringify(pageSettings).replaceAll('<', '\\u003c')
      const element = `<script type="application/json" id="settings">${settings}</script>`
      plain = Buffer.from(plain.toString().replace('<!--settings-->', () => element))
    }
    if (!packed.has(extname(path))) return { plain }
    return { plain, small: await compress(plain, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }) }
  }

  return async (context, next) => {
    if (!/^(GET|HEAD)$/.test(context.method)) return next()
    const path = context.path === '/' ? 'index.html' : normalize(decodeURIComponent(context.path)).slice(1)
    if (path.split(/[/\\]/).some((name) => name.startsWith('.'))) return next()

    const file = files.get(path) ?? load(path)
    files.set(path, file)
    try {
      const { plain, small } = await file
      context.set('X-Content-Type-Options', 'nosniff')
      context.set('Vary', 'Accept-Encoding')
      // Built files carry a fingerprint in their name, so that a changed one has another address.
      context.set('Cache-Control', path.startsWith('assets/') ? 'public, max-age=31536000, immutable' : 'no-cache')
      if (path === 'index.html') context.set(pageHeaders)
      context.type = extname(path)
      const acceptsSmall = small && context.acceptsEncodings('br', 'identity') === 'br'
      if (acceptsSmall) context.set('Content-Encoding', 'br')
      context.body = acceptsSmall ? small : plain
    } catch {
      files.delete(path)
      return next()
    }
  }
}
