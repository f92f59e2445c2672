import { once } from 'node:events'
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Koa from 'koa'
import { expect, test } from 'vitest'
import { serveClient } from './client-page'

test('a running server keeps its page while the next version is built in the same place', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'client-'))
  async function build(version: string) {
    await rm(folder, { recursive: true })
    await mkdir(join(folder, 'assets'), { recursive: true })
    await writeFile(join(folder, 'index.html'), `<!--settings--><script src="./assets/${version}.js"></script>`)
    await writeFile(join(folder, 'assets', `${version}.js`), version)
  }
  await build('first')
  const server = new Koa().use(serveClient(folder, { BRAND_EMAIL: '</script>' })).listen(0, '127.0.0.1')
  await once(server, 'listening')
  const read = async (path: string) =>
    (await fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}${path}`)).text()

  await build('second')
  expect(await read('/')).toBe(
    '<script type="application/json" id="settings">{"BRAND_EMAIL":"\\u003c/script>"}</script>' +
      '<script src="./assets/first.js"></script>',
  )
  expect(await read('/assets/first.js')).toBe('first')
  // Where a proxy shares the load, the page may come from a process that has started again.
  expect(await read('/assets/second.js')).toBe('second')
  server.close()
  await rm(folder, { recursive: true })
})
