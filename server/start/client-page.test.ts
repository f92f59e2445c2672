/*
 * Builds small stand-alone versions of the client in a temporary folder and asks a Koa server for
 * their files over HTTP. Each build hands its own clock time to the keeper of former versions, so
 * months pass within one test. A server reads the page and its files when it starts, so the order
 * of builds and starts decides what comes from memory and what from the disk.
 */
import { once } from 'node:events'
import { mkdir, mkdtemp, readdir, rename, rm, utimes, writeFile } from 'node:fs/promises'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Koa from 'koa'
import { expect, onTestFinished, test } from 'vitest'
import { keepFormerVersions } from '../../scripts/former-versions.mjs'
import { serveClient } from './client-page'

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

/** A place where one version is built after the other, and servers that were started there. */
async function builtClient() {
  const place = await mkdtemp(join(tmpdir(), 'client-'))
  onTestFinished(() => rm(place, { recursive: true }))
  const folder = join(place, 'client')
  const built = join(place, 'new')
  await mkdir(folder)
  return {
    folder,
    async build(version: string, now = Date.now()) {
      await mkdir(join(built, 'assets'), { recursive: true })
      await writeFile(join(built, 'index.html'), `<!--settings--><script src="./assets/${version}.js"></script>`)
      await writeFile(join(built, 'assets', `${version}.js`), version)
      await writeFile(join(built, 'mark'), '')
      // utimes takes seconds, so the milliseconds are divided; the mark then bears the pretended
      // time of the build.
      await utimes(join(built, 'mark'), now / 1000, now / 1000)
      // Runs while both folders exist: the next step removes the old one, so whatever is to
      // outlive it must lie in the new one by then.
      keepFormerVersions(folder, built, 'mark', now)
      await rm(folder, { recursive: true })
      await rename(built, folder)
    },
    async startServer() {
      const server = new Koa()
        .use(serveClient(folder, async () => ({ BRAND_EMAIL: '</script>' })))
        .listen(0, '127.0.0.1')
      onTestFinished(() => void server.close())
      await once(server, 'listening')
      return async (path: string) =>
        (await fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}${path}`)).text()
    },
  }
}

test('a running server keeps its page while the next version is built in the same place', async () => {
  const { build, startServer } = await builtClient()
  await build('first')
  const read = await startServer()

  await build('second')
  // The setting holds an end tag on purpose: with its first character escaped it cannot close the
  // script element early, and JSON still reads the same text.
  expect(await read('/')).toBe(
    '<script type="application/json" id="settings">{"BRAND_EMAIL":"\\u003c/script>"}</script>' +
      '<script src="./assets/first.js"></script>',
  )
  expect(await read('/assets/first.js')).toBe('first')
  // Where a proxy shares the load, the page may come from a process that has started again.
  expect(await read('/assets/second.js')).toBe('second')
})

test('a page that is open over updates finds the files of its version, and many builds in a day fill no disk', async () => {
  const { folder, build, startServer } = await builtClient()
  await build('of-the-term', DAY)
  await build('update', 90 * DAY)
  await build('mended-update', 90 * DAY + 30 * MINUTE)
  expect(await (await startServer())('/assets/update.js')).toBe('update')

  // Fifty builds five minutes apart fill a little over four hours of day 95. Fewer than fifteen
  // former versions may remain, yet the files of both older ones must be found.
  for (let count = 1; count <= 50; count++) await build(`try-${count}`, 95 * DAY + count * 5 * MINUTE)
  const read = await startServer()
  expect(await read('/assets/of-the-term.js')).toBe('of-the-term')
  expect(await read('/assets/mended-update.js')).toBe('mended-update')
  expect((await readdir(join(folder, 'former'))).length).toBeLessThan(15)

  // The first version was replaced on day 90; on day 180 its file is gone.
  await build('next-term', 180 * DAY)
  expect(await (await startServer())('/assets/of-the-term.js')).toContain('Not Found')
})
