import { createHash } from 'node:crypto'
import { fsyncSync } from 'node:fs'
import { mkdir, rm } from 'node:fs/promises'
import { connect, createServer, type Server } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { PGlite, type PGliteOptions } from '@electric-sql/pglite'
import { createPgConfig } from '@electric-sql/pglite/node-postgres'
import { NodeFS } from '@electric-sql/pglite/nodefs'

/** PostgreSQL inside this process, in a folder of its own; without a folder it lives in memory. */
export async function startEmbedded(folder?: string) {
  const claim = folder ? await claimFolder(folder) : undefined
  const postgres = await PGlite.create(folder ? durable(folder) : {})
  return {
    connection: createPgConfig(postgres),
    async stop() {
      await postgres.close()
      claim?.close()
    },
  }
}

/** What is stored lies on the disk: a power cut must not take or damage it. By default only speed counts. */
function durable(folder: string): PGliteOptions {
  const withoutSync = '-F'
  return {
    fs: new SyncedFolder(folder),
    startParams: [...PGlite.defaultStartParams.filter((param) => param !== withoutSync), '-c', 'wal_sync_method=fsync'],
  }
}

class SyncedFolder extends NodeFS {
  override async init(...[postgres, options]: Parameters<NodeFS['init']>) {
    const started = await super.init(postgres, options)
    started.emscriptenOpts.preRun?.push((module: EmscriptenModule) => {
      module.NODEFS.stream_ops.fsync = ({ nfd }) => {
        if (nfd !== undefined) fsyncSync(nfd)
        return 0
      }
    })
    return started
  }
}

interface EmscriptenModule {
  NODEFS: { stream_ops: { fsync?: (file: { nfd?: number }) => number } }
}

/** Two servers in one folder would destroy it. The system itself lets go of the socket when a process ends. */
async function claimFolder(folder: string): Promise<Server> {
  await mkdir(folder, { recursive: true })
  const name = `site-server-${createHash('sha256').update(folder).digest('hex').slice(0, 16)}`
  const path = process.platform === 'win32' ? `\\\\.\\pipe\\${name}` : join(tmpdir(), name)
  const claimed = await listenOn(path)
  if (claimed) return claimed
  if (await isAnswered(path)) throw new Error(`Another site server is using the folder ${folder}.`)
  // Left behind by a process that was cut off.
  await rm(path, { force: true })
  return claimFolder(folder)
}

function listenOn(path: string): Promise<Server | undefined> {
  return new Promise((resolve, reject) => {
    const server = createServer()
    server.once('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(undefined) : reject(error),
    )
    server.listen(path, () => resolve(server.unref()))
  })
}

function isAnswered(path: string): Promise<boolean> {
  return new Promise((resolve) => {
    const caller = connect(path, () => {
      caller.destroy()
      resolve(true)
    }).once('error', () => resolve(false))
  })
}
