import { spawnSync } from 'node:child_process'
import { closeSync, constants, mkdirSync, openSync } from 'node:fs'
import { join } from 'node:path'

/** Where a file can be opened by one process alone: O_EXLOCK with O_NONBLOCK, and no sharing. */
const opensAlone: Partial<Record<NodeJS.Platform, number>> = { darwin: 0x24, win32: 0x10000000 }

/**
 * Two servers in one folder would destroy it. The lock is the system's own: it holds by whatever path the folder is
 * reached, ends with this process, however that ends, and is not copied with the folder. Answers how to let go.
 */
export function claimFolder(folder: string): () => void {
  mkdirSync(folder, { recursive: true })
  const alone = opensAlone[process.platform]
  let file: number
  try {
    file = openSync(join(folder, 'claim'), constants.O_RDWR | constants.O_CREAT | (alone ?? 0))
  } catch (error) {
    throw /EAGAIN|EBUSY/.test((error as NodeJS.ErrnoException).code ?? '') ? isTaken(folder) : error
  }
  if (!alone) lock(file, folder)
  return () => closeSync(file)
}

/** Node cannot lock a file. What the program "flock" locks stays so for whoever handed it the open file. */
function lock(file: number, folder: string): void {
  const { status, stderr, error } = spawnSync('flock', ['-n', '3'], {
    stdio: ['ignore', 'ignore', 'pipe', file],
    encoding: 'utf8',
  })
  if (status === 0) return
  closeSync(file)
  const fault = error?.message ?? stderr.trim()
  throw fault ? new Error(`The folder ${folder} cannot be locked: ${fault}`) : isTaken(folder)
}

const isTaken = (folder: string) => new Error(`Another site server is using the folder ${folder}.`)
