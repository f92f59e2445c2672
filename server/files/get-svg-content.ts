import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { NotFound } from '@feathersjs/errors'
import type { Call } from '../access/caller'
import type { SiteServer } from '../site-server'
import { cleanSvg } from './clean-svg'
import { findInstalledFile } from './installed-file'
import { filePlaces } from './places'

/** The markup of a drawing whose parts an exercise works with. */
export const getSvgContent = ({ settings }: SiteServer) => ({
  async find({ query: { asset } }: Call) {
    const name = String(asset)
    const file = name.endsWith('.svg') ? await findInstalledFile(filePlaces(settings).media, 'image', name) : undefined
    if (!file) throw new NotFound(`There is no drawing ${name}`)
    return cleanSvg(await readFile(join(file.folder, file.path), 'utf8'))
  },
})
