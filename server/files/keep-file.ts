import { mkdir, open, rename, rm, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'

/** Afterwards it lies on the disk, also when the power goes. It takes its name when it is whole: it may be there already. */
export async function keepFile(folder: string, name: string, file: Buffer): Promise<void> {
  const made = await mkdir(folder, { recursive: true })
  const arriving = join(folder, `.${crypto.randomUUID()}`)
  try {
    await writeFile(arriving, file, { flush: true })
    await rename(arriving, join(folder, name))
  } finally {
    await rm(arriving, { force: true })
  }
  await keepNames(folder)
  if (made) await keepNames(dirname(made))
}

/** A file that is whole can still be lost with its name, which the folder has. */
export async function keepNames(folder: string): Promise<void> {
  try {
    const opened = await open(folder)
    await opened.sync().finally(() => opened.close())
  } catch (error) {
    // Some systems see to it themselves, and do not take it from a program.
    if (!/EACCES|EBADF|EINVAL|EISDIR|EPERM/.test((error as NodeJS.ErrnoException).code ?? '')) throw error
  }
}
