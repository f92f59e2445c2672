import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { BadRequest, NotAuthenticated } from '@feathersjs/errors'
import type { OpenCall } from '../access/caller'
import { findInstalledFile } from '../files/installed-file'
import type { Settings } from '../settings'

/** Clients ask for a manual by what looks like a path. Only the name in it counts. */
export const manualNamedBy = (id: unknown) =>
  /^\.\/\.\.\/\.\.\/\.\.\/public\/manuals\/(.+\.html)$/s.exec(String(id))?.[1]

/** The teachers' page for a level of a course; null for a level that has none. */
export async function readManual({ dataFolder }: Settings, name: string, { caller }: OpenCall): Promise<string | null> {
  if (!caller) throw new NotAuthenticated('Sign in first')
  if (/[/\\]/.test(name)) throw new BadRequest('The name of a manual is no path')
  const file = await findInstalledFile([join(dataFolder, 'manuals')], name)
  return file ? readFile(join(file.folder, file.path), 'utf8') : null
}
