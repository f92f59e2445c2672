import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer, type AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { test as base, type Page } from '@playwright/test'

export { expect } from '@playwright/test'

interface Person {
  /** Opens the application as "learner1", "trainer1", "incharge" ... of the demo school. */
  signIn: (name: string, where?: Page) => Promise<void>
}

interface School {
  /** Settings of the site server, as in the README; other settings mean another server. */
  serverSettings: Record<string, string>
  /** The address of a site server with a fresh demo school, which the tests of one worker share. */
  server: string
}

export const test = base.extend<Person, School>({
  serverSettings: [{}, { scope: 'worker', option: true }],

  server: [
    async ({ serverSettings }, use) => {
      const dataFolder = await mkdtemp(join(tmpdir(), 'school-'))
      const port = await freePort()
      const server = spawn(process.execPath, ['dist/server/main.js'], {
        env: { ...process.env, HOST: '127.0.0.1', PORT: `${port}`, DATA_FOLDER: dataFolder, DEMO: 'yes', ...serverSettings },
        stdio: ['ignore', 'ignore', 'inherit'],
      })
      const ended = once(server, 'exit')
      const address = `http://localhost:${port}`
      while (!(await fetch(address).catch(() => undefined))?.ok) {
        if (server.exitCode !== null) throw new Error('The site server did not start.')
        await setTimeout(100)
      }
      await use(address)
      server.kill()
      await ended
      await rm(dataFolder, { recursive: true })
    },
    { scope: 'worker', timeout: 60_000 },
  ],

  baseURL: ({ server }, use) => use(server),

  signIn: ({ page }, use) =>
    use(async (name, where = page) => {
      await where.goto('/')
      await where.getByLabel('User Name').fill(`${name}@green`)
      await where.getByLabel('Password').fill('green-1234')
      await where.getByRole('button', { name: 'Login' }).click()
      await where.waitForURL('**/#/dashboard')
    }),
})

async function freePort(): Promise<number> {
  const probe = createServer().listen(0, '127.0.0.1')
  await once(probe, 'listening')
  const { port } = probe.address() as AddressInfo
  probe.close()
  return port
}
