import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { rm } from 'node:fs/promises'
import { createInterface } from 'node:readline'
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
  const all = {
    HOST: '127.0.0.1',
    PORT: '0',
    DATA_FOLDER: dataFolder,
    DEMO: 'yes',
    TIME_ZONE: 'Asia/Kolkata',
    ...settings,
  }
  await prepare?.(all)
  let running = await run(command, all)
  const { address } = running
  return {
    address,
    dataFolder,
    pid: () => running.pid,
    /** As after a power cut. */
    async killAndRestart() {
      await running.end('SIGKILL')
      running = await run(command, { ...all, PORT: new URL(address).port })
    },
    async stop() {
      await running.end('SIGTERM')
      await rm(dataFolder, { recursive: true })
    },
  }
}

async function run(command: string, settings: Settings) {
  const [program = '', ...rest] = command.split(' ')
  const server = spawn(program, rest, { env: { ...process.env, ...settings }, stdio: ['ignore', 'pipe', 'inherit'] })
  const ended = once(server, 'exit')
  // Also when a test runs out of time before the server is up.
  const end = () => server.kill()
  process.once('exit', end)

  // It draws its port itself, and only its own word counts: where it did not start, another one may answer.
  const address = await new Promise<string>((opened, failed) => {
    createInterface(server.stdout).on('line', (line) => line.startsWith('Open ') && opened(line.slice('Open '.length)))
    server.once('exit', () => failed(new Error('The site server did not start.')))
  })
  return {
    address,
    pid: server.pid,
    async end(signal: NodeJS.Signals) {
      process.off('exit', end)
      server.kill(signal)
      await ended
    },
  }
}
