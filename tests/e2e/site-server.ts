import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { rm } from 'node:fs/promises'
import { createServer, type AddressInfo } from 'node:net'
import { setTimeout } from 'node:timers/promises'
import { newDataFolder } from '../data-folder'

type Settings = Record<string, string>

/**
 * Starts a site server with a demo school of its own, and comes back when it answers. `prepare` fills its data folder
 * before that.
 */
export async function startSiteServer(
  command: string,
  settings: Settings = {},
  prepare?: (settings: Settings & { DATA_FOLDER: string }) => Promise<unknown>,
) {
  const dataFolder = await newDataFolder()
  const port = await freePort()
  const address = `http://localhost:${port}`
  const all = {
    HOST: '127.0.0.1',
    PORT: `${port}`,
    DATA_FOLDER: dataFolder,
    DEMO: 'yes',
    TIME_ZONE: 'Asia/Kolkata',
    ...settings,
  }
  await prepare?.(all)
  let running = await run(command, all, address)
  return {
    address,
    dataFolder,
    pid: () => running.pid,
    /** As after a power cut. */
    async killAndRestart() {
      await running.end('SIGKILL')
      running = await run(command, all, address)
    },
    async stop() {
      await running.end('SIGTERM')
      await rm(dataFolder, { recursive: true })
    },
  }
}

async function run(command: string, settings: Settings, address: string) {
  const [program = '', ...rest] = command.split(' ')
  const server = spawn(program, rest, { env: { ...process.env, ...settings }, stdio: ['ignore', 'ignore', 'inherit'] })
  const ended = once(server, 'exit')
  // Also when a test runs out of time before the server is up.
  const end = () => server.kill()
  process.once('exit', end)

  while (!(await fetch(address).catch(() => undefined))?.ok) {
    if (server.exitCode !== null) throw new Error('The site server did not start.')
    await setTimeout(50)
  }
  return {
    pid: server.pid,
    async end(signal: NodeJS.Signals) {
      process.off('exit', end)
      server.kill(signal)
      await ended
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
