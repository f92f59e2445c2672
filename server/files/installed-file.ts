import { stat } from 'node:fs/promises'
import { join } from 'node:path'

export interface FoundFile {
  folder: string
  /** Its path below the folder. */
  path: string
}

/** A part of a path that cannot lead elsewhere, nor to a hidden file. */
export const isPlainName = (name: string) => name !== '' && !name.startsWith('.') && !/[/\\\0]/.test(name)

/** The file of the first folder that has it. Every name is one step: a name that would be a path finds nothing. */
export async function findInstalledFile(folders: string[], ...names: string[]): Promise<FoundFile | undefined> {
  if (!names.every(isPlainName)) return undefined
  const path = join(...names)
  for (const folder of folders) {
    const found = await stat(join(folder, path)).catch(() => undefined)
    if (found?.isFile()) return { folder, path }
  }
  return undefined
}
