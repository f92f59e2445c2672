import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { rm } from 'node:fs/promises'
import { createServer, type AddressInfo } from 'node:net'
import { setTimeout } from 'node:timers/promises'
import { newDataFolder } from '../data-folder'

/** Starts a site server with a demo school of its own, and comes back when it answers. */
export async function startSiteServer(command: string, settings: Record<string, string> = {}) {
  const dataFolder = await newDataFolder()
  const port = await freePort()
  const [program = '', ...rest] = command.split(' ')
  const server = spawn(program, rest, {
    env: { ...process.env, HOST: '127.0.0.1', PORT: `${port}`, DATA_FOLDER: dataFolder, DEMO: 'yes', ...settings },
    stdio: ['ignore', 'ignore', 'inherit'],
  })
  const ended = once(server, 'exit')
  // Also when a test runs out of time before the server is up.
  const end = () => server.kill()
  process.once('exit', end)

  const address = `http://localhost:${port}`
  while (!(await fetch(address).catch(() => undefined))?.ok) {
    if (server.exitCode !== null) throw new Error('The site server did not start.')
    await setTimeout(50)
  }
  return {
    address,
    async stop() {
      process.off('exit', end)
      end()
      await ended
      await rm(dataFolder, { recursive: true })
    },
  }
}

async function freePort(): Promise<number> {
  const probe = createServer().listen(0, '127.0.0.1')
  await once(probe, 'listening')
  const { port } = probe.address() as AddressInfo
  probe.close()
  return port
}
