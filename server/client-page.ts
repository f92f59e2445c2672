import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { Middleware } from 'koa'
import send from 'send'

/** Service calls and media come from other ports, and those of a hosted school from the content repository. */
const pageHeaders = {
  'Cache-Control': 'no-cache',
  'Content-Security-Policy':
    "default-src 'self'; script-src 'self' blob: 'wasm-unsafe-eval'; worker-src 'self' blob:; " +
    "style-src 'self' 'unsafe-inline'; font-src 'self' data:; connect-src * data: blob:; " +
    "img-src * data: blob:; media-src * data: blob:; object-src 'none'; base-uri 'self'; frame-ancestors 'self'",
  'Permissions-Policy': 'microphone=(self), camera=(self)',
}

/** A built file carries a fingerprint in its name, so that a changed one has another address. */
const builtFileHeaders = { 'Cache-Control': 'public, max-age=31536000, immutable' }

/** The built application: the page with its settings and the program's text compressed, everything else as it lies there. */
export function serveClient(folder: string, settings: object): Middleware {
  const texts = new Map<string, Promise<{ plain: Buffer; small: Buffer }>>()

  async function readText(path: string) {
    let text = await readFile(join(folder, path), 'utf8')
    if (path === '/index.html') {
      const json = JSON.stringify(settings).replaceAll('<', '\\u003c')
      text = text.replace('<!--settings-->', () => `<script type="application/json" id="settings">${json}</script>`)
    }
    return { plain: Buffer.from(text), small: await promisify(gzip)(text, { level: 9 }) }
  }

  return async (context, next) => {
    if (!/^(GET|HEAD)$/.test(context.method)) return next()
    const path = context.path === '/' ? '/index.html' : context.path
    context.set('X-Content-Type-Options', 'nosniff')

    if (path !== '/index.html' && !/^\/assets\/[\w-][\w.-]*\.(js|css)$/.test(path)) {
      context.status = 200
      context.respond = false
      send(context.req, path, { root: folder, index: false, maxAge: '1h' }).pipe(context.res)
      return
    }
    const text = texts.get(path) ?? readText(path)
    texts.set(path, text)
    try {
      const { plain, small } = await text
      const isSmall = context.acceptsEncodings('gzip', 'identity') === 'gzip'
      context.set(path === '/index.html' ? pageHeaders : builtFileHeaders)
      context.set('Vary', 'Accept-Encoding')
      if (isSmall) context.set('Content-Encoding', 'gzip')
      context.type = path.slice(path.lastIndexOf('.'))
      context.body = isSmall ? small : plain
    } catch {
      // Not there, or not built yet.
      texts.delete(path)
      context.status = 404
    }
  }
}
