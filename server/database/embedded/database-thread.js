// PostgreSQL on a thread of its own, so that pages and sounds do not wait for it. Node runs this file as it lies here.
import { fsyncSync } from 'node:fs'
import { parentPort, workerData } from 'node:worker_threads'
import { PGlite } from '@electric-sql/pglite'
import { NodeFS } from '@electric-sql/pglite/nodefs'

/** @typedef {{ NODEFS: { stream_ops: { fsync?: (file: { nfd?: number }) => number } } }} EmscriptenModule */

/** The last words that PostgreSQL has written into its log, if it has given up. */
let fault = ''

/** What is stored lies on the disk: a power cut must not take or damage it. By default only speed counts. */
class SyncedFolder extends NodeFS {
  /**
   * @override
   * @param {Parameters<NodeFS['init']>} given
   */
  async init(...given) {
    const started = await super.init(...given)
    started.emscriptenOpts.preRun?.push((/** @type {EmscriptenModule} */ module) => {
      module.NODEFS.stream_ops.fsync = ({ nfd }) => {
        if (nfd !== undefined) fsyncSync(nfd)
        return 0
      }
    })
    // After a panic, as of a disk without room for the log, PGlite would go on with whatever is in memory.
    started.emscriptenOpts.onAbort = () => {
      parentPort?.postMessage({ fault })
      process.exit()
    }
    return started
  }
}

const WITHOUT_SYNC = '-F'
/** Everybody waits while a table's samples are taken: a tenth of the usual number makes the same plans. */
const SMALL_SAMPLES = 'default_statistics_target=10'
const settings = ['wal_sync_method=fsync', 'work_mem=32MB', 'random_page_cost=1.5', SMALL_SAMPLES]

const postgres = await PGlite.create({
  fs: new SyncedFolder(workerData),
  onStderr(line) {
    fault = /(?:FATAL|PANIC): +(.+)/.exec(line)?.[1] ?? fault
    return false
  },
  startParams: [
    ...PGlite.defaultStartParams.filter((param) => param !== WITHOUT_SYNC),
    ...settings.flatMap((setting) => ['-c', setting]),
  ],
}).catch((error) => {
  throw fault ? new Error(fault) : error
})

/** A copy: the bytes lie in the database's own memory. */
const answer = (/** @type {Uint8Array} */ bytes) => parentPort?.postMessage(new Uint8Array(bytes))

parentPort?.on('message', async (/** @type {Uint8Array | 'stop'} */ message) => {
  if (message !== 'stop') return postgres.execProtocolRawStream(message, { syncToFs: false, onRawData: answer })
  await postgres.close()
  process.exit()
})
parentPort?.postMessage('started')
