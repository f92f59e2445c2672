import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { BadRequest, NotFound } from '@feathersjs/errors'
import type { Call } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { findInstalledFile } from './installed-file'
import { filePlaces } from './places'

/** The sounds of exercises, and under their own name those of single words. */
const shelves = new Map<unknown, string[]>([
  [undefined, ['audio']],
  ['words_media', ['words_media', 'audio']],
])

/** Sounds as bytes, for the screens that draw their waves. */
export const loadAudioForWaves = ({ settings }: SiteServer) => ({
  async find({ query: { asset, path } }: Call) {
    const shelf = shelves.get(path)
    if (!shelf) throw new BadRequest('There are no sounds under this name')
    const file = await findInstalledFile(filePlaces(settings).media, ...shelf, String(asset))
    if (!file) throw new NotFound(`There is no sound ${asset}`)
    return readFile(join(file.folder, file.path))
  },
})
