import { createHash } from 'node:crypto'
import { mkdir, rm } from 'node:fs/promises'
import { connect, createServer, type Server } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/** Two servers in one folder would destroy it. The system itself lets go of the socket when a process ends. */
export async function claimFolder(folder: string): Promise<Server> {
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
