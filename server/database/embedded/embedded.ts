import { once } from 'node:events'
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { Duplex } from 'node:stream'
import { Worker } from 'node:worker_threads'
import type { PoolConfig } from 'pg'
import { claimFolder } from './claim-folder'

/** PostgreSQL inside this process, in a folder of its own. It has one connection. */
export async function startEmbedded(folder: string) {
  const letGo = claimFolder(folder)
  // Making a database takes half a GB of memory, which comes back only with the end of the thread. Some 100 MB of it stay
  // with this process until the next start: the C library keeps them for later.
  if (!existsSync(join(folder, 'PG_VERSION'))) await end(await startThread(folder))
  const thread = await startThread(folder)
  const connection: PoolConfig = {
    stream: () => new LineTo(thread),
    user: 'postgres',
    database: 'postgres',
    ssl: false,
    max: 1,
    idleTimeoutMillis: 0,
  }
  return {
    connection,
    async stop() {
      await end(thread)
      letGo()
    },
  }
}

/** Makes the database if there is none. */
async function startThread(folder: string): Promise<Worker> {
  const thread = new Worker(new URL('database-thread.js', import.meta.url), { workerData: folder })
  thread.on('message', ({ fault }: { fault?: string }) => fault && endServer(fault))
  thread.on('error', ({ message }) => endServer(message))
  await once(thread, 'message')
  return thread
}

async function end(thread: Worker): Promise<void> {
  thread.removeAllListeners('message').postMessage('stop')
  await once(thread, 'exit')
}

/** Without its database a server would let everybody wait. Whoever looks after it, or the system, starts it again. */
function endServer(fault: string): never {
  console.error(`The built-in database cannot go on: ${fault}`)
  process.exit(1)
}

/** Stands in for the socket to a PostgreSQL server: the same bytes go to the thread and come back. */
class LineTo extends Duplex {
  constructor(private readonly thread: Worker) {
    super()
    thread.on('message', (bytes: Uint8Array) => this.push(Buffer.from(bytes.buffer)))
  }

  connect = () => process.nextTick(() => this.emit('connect'))
  setNoDelay() {}
  ref() {}
  override _read() {}

  /** The messages of one statement travel together. */
  override _writev(parts: { chunk: Buffer }[], done: () => void) {
    this.thread.postMessage(new Uint8Array(Buffer.concat(parts.map(({ chunk }) => chunk))))
    done()
  }

  override _final(done: () => void) {
    done()
    this.destroy()
  }
}
