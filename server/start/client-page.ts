import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { Middleware } from 'koa'
import send from 'send'

/** Service calls and media come from other ports, and those of a hosted school from the content repository. */
const pageHeaders = (ownScript: string) => ({
  // Not even for the browser's Back: the page says what the server is at this moment.
  'Cache-Control': 'no-store',
  'Content-Security-Policy':
    `default-src 'self'; script-src 'self' ${ownScript} blob: 'wasm-unsafe-eval'; worker-src 'self' blob:; ` +
    "style-src 'self' 'unsafe-inline'; font-src 'self' data:; connect-src * data: blob:; " +
    "img-src * data: blob:; media-src * data: blob:; object-src 'none'; base-uri 'self'; frame-ancestors 'self'",
  'Permissions-Policy': 'microphone=(self), camera=(self)',
})

/** A built file carries a fingerprint in its name, so that a changed one has another address. */
const builtFileHeaders = { 'Cache-Control': 'public, max-age=31536000, immutable' }

/** The built application: the page with its settings, the program with its texts compressed, and pictures and sounds. */
export function serveClient(folder: string, readSettings: () => Promise<object>): Middleware {
  const program = readProgram(folder)
  const headers = pageHeaders(markOfOwnScript(String(program.get('/index.html'))))
  const compressed = new WeakMap<Buffer, Promise<Buffer>>()

  function compress(text: Buffer): Promise<Buffer> {
    const small = compressed.get(text) ?? promisify(gzip)(text, { level: 9 })
    compressed.set(text, small)
    return small
  }

  /**
   * A page that was open before an update asks for files of its own version; where a proxy shares the load, one may have
   * come from a process that has started again, with the next.
   */
  async function readOther(name: string): Promise<Buffer | undefined> {
    const place = [join(folder, 'assets'), ...formerVersions(folder)]
      .map((version) => join(version, name))
      .find((path) => statSync(path, { throwIfNoEntry: false })?.isFile())
    if (!place) return undefined
    const file = await readFile(place)
    program.set(`/assets/${name}`, file)
    return file
  }

  return async (context, next) => {
    if (!/^(GET|HEAD)$/.test(context.method)) return next()
    const path = context.path === '/' ? '/index.html' : context.path
    context.set('X-Content-Type-Options', 'nosniff')

    const found = program.get(path) ?? (path.startsWith('/assets/') ? await readOther(basename(path)) : undefined)
    if (!found) {
      context.status = 200
      context.respond = false
      send(context.req, path, { root: folder, index: false, maxAge: '1h' }).pipe(context.res)
      return
    }
    const file = path === '/index.html' ? withSettings(found, await readSettings()) : found
    const isSmall = /\.(html|js|css)$/.test(path) && context.acceptsEncodings('gzip', 'identity') === 'gzip'
    context.set(path === '/index.html' ? headers : builtFileHeaders)
    context.set('Vary', 'Accept-Encoding')
    if (isSmall) context.set('Content-Encoding', 'gzip')
    context.type = path.slice(path.lastIndexOf('.'))
    context.body = isSmall ? await compress(file) : file
  }
}

function formerVersions(folder: string): string[] {
  const former = join(folder, 'former')
  return existsSync(former) ? readdirSync(former).map((version) => join(former, version)) : []
}

/** Read once, by address: while this server runs on, the next version may be built in the same place. */
function readProgram(folder: string): Map<string, Buffer> {
  // Whoever works on the server alone has not built the page.
  if (!existsSync(join(folder, 'index.html'))) return new Map()
  const names = ['index.html', ...readdirSync(join(folder, 'assets')).map((name) => `assets/${name}`)]
  return new Map(names.map((name) => [`/${name}`, readFileSync(join(folder, name))]))
}

/** By this the browser knows the one script that stands in the page itself, and runs no other that somebody puts there. */
function markOfOwnScript(page: string): string {
  const script = /<script>(.*?)<\/script>/s.exec(page)?.[1] ?? ''
  return `'sha256-${createHash('sha256').update(script).digest('base64')}'`
}

function withSettings(page: Buffer, settings: object): Buffer {
  const json = JSON.stringify(settings).replaceAll('<', '\\u003c')
  const script = `<script type="application/json" id="settings">${json}</script>`
  return Buffer.from(page.toString().replace('<!--settings-->', () => script))
}
