/*
 * Runs serveFiles in a real Koa server and asks it over HTTP, so that status, headers and bytes
 * are checked as they travel. One temporary folder, filled before the first test and removed after
 * the last, holds installed media, uploads and a file outside both that must not come out. The
 * tests only read from it, so they don't depend on their order.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { type IncomingMessage, request, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import Koa from 'koa'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { serveFiles } from './serve-files'

const data = mkdtempSync(join(tmpdir(), 'files-'))
let server: Server

beforeAll(async () => {
  const files = ['secret.txt', 'media/.key', 'media/audio/a.mp3', "media/audio/Glossary/May I? 100%, Let's.ogg"]
  // Digits match no signature in mediaType, so unknown1 lies on the disk and still answers 404.
  for (const file of [...files, 'uploads/unknown1']) {
    mkdirSync(dirname(join(data, file)), { recursive: true })
    writeFileSync(join(data, file), '0123456789')
  }
  // WAVE has to begin at byte 8 to count as a sound: four letters and four dots fill the space
  // before it.
  writeFileSync(join(data, 'uploads/recording1'), 'RIFF....WAVE')
  writeFileSync(join(data, 'media/leaf.svg'), `<svg>${'<path d="M4 4h9"/>'.repeat(99)}</svg>`)
  // Written as UTF-8, the first character would take two bytes and the PNG signature would not
  // match.
  writeFileSync(join(data, 'uploads/picture1'), '\x89PNG', 'latin1')
  // The folder "other" is never made, so each installed file is found only if the search goes on
  // past a folder that lacks it.
  const places = { media: [join(data, 'other'), join(data, 'media')], branding: [], uploads: join(data, 'uploads') }
  server = new Koa().use(serveFiles(places)).listen(0)
  await new Promise((listening) => server.once('listening', listening))
})
afterAll(() => {
  server.close()
  rmSync(data, { recursive: true })
})

/** `fetch` would resolve the dots of an address before it is sent. */
const get = (path: string, headers: Record<string, string> = {}) =>
  new Promise<IncomingMessage & { text: string }>((resolve, reject) => {
    const { port } = server.address() as AddressInfo
    request({ port, path, headers }, async (answer) => {
      let text = ''
      for await (const part of answer) text += part
      resolve(Object.assign(answer, { text }))
    })
      .once('error', reject)
      .end()
  })

// A coded slash stays inside one name while the dots are resolved; once decoded, it makes
// isPlainName refuse that name.
it.each([
  ['/media/audio/a.mp3', 200, 'audio/mpeg'],
  ["/media/audio/Glossary/May%20I%3F%20100%25,%20Let's.ogg", 200, 'audio/ogg'],
  ['/media/userUploadedData/recording1', 200, 'audio/wav'],
  ['/media/audio/./../userUploadedData/recording1', 200, 'audio/wav'],
  ['/media/image/picture1', 200, 'image/png'],
  ['/media/image/recording1', 404],
  ['/media/userUploadedData/unknown1', 404],
  ['/media/audio', 404],
  ['/media/.key', 404],
  ['/media/../secret.txt', 404],
  ['/media/audio/..%2f..%2f..%2fsecret.txt', 404],
  ['/media/%2e%2e%5csecret.txt', 404],
  ['/media/userUploadedData/..%2f..%2fsecret.txt', 404],
  ['/media/%', 404],
  ['/media/image/%00', 404],
])('%s answers %i', async (path, status, type?: string) => {
  const answer = await get(path)
  expect(answer.statusCode).toBe(status)
  if (type) expect(answer.headers['content-type']).toBe(type)
})

it('sends the part that a player asks for, to pages of every port', async () => {
  const answer = await get('/media/audio/a.mp3', { range: 'bytes=2-4' })
  // Both ends of a range count: bytes 2 to 4 of the ten digits are 234.
  expect([answer.statusCode, answer.text, answer.headers['content-range']]).toEqual([206, '234', 'bytes 2-4/10'])
  expect(answer.headers['access-control-allow-origin']).toBe('*')
  expect((await get('/media/audio/a.mp3', { range: 'bytes=20-' })).statusCode).toBe(416)
})

it('sends a drawing compressed, once, and as it is to whoever asks for a part or cannot unpack it', async () => {
  const packs = { 'accept-encoding': 'gzip, br' }
  const compressed = await get('/media/leaf.svg', packs)
  const plain = await get('/media/leaf.svg')
  expect([compressed, plain].map(({ headers }) => headers['content-encoding'])).toEqual(['gzip', undefined])
  expect(Number(compressed.headers['content-length'])).toBeLessThan(Number(plain.headers['content-length']) / 2)
  expect(compressed.headers).toMatchObject({ 'content-type': 'image/svg+xml', vary: 'Accept-Encoding' })
  // Plain drawings are sent by the send library and compressed ones by sendDrawing, which sets its
  // caching headers itself: both must agree.
  for (const name of ['etag', 'last-modified', 'cache-control', 'content-security-policy']) {
    expect(compressed.headers[name], name).toBe(plain.headers[name])
  }
  const known = { 'if-none-match': String(compressed.headers.etag) }
  expect((await get('/media/leaf.svg', { ...packs, ...known })).statusCode).toBe(304)
  expect((await get('/media/leaf.svg', { ...packs, range: 'bytes=0-4' })).text).toBe('<svg>')
})
