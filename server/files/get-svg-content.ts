import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { NotFound } from '@feathersjs/errors'
import type { Call } from '../access/caller'
import { cleanSvg } from './clean-svg'
import { findInstalledFile } from './installed-file'
import type { FilePlaces } from './places'

/** The markup of a drawing whose parts an exercise works with. */
export const getSvgContent = ({ media }: FilePlaces) => ({
  async find({ query: { asset } }: Call) {
    const name = String(asset)
    const file = name.endsWith('.svg') ? await findInstalledFile(media, 'image', name) : undefined
    if (!file) throw new NotFound(`There is no drawing ${name}`)
    return cleanSvg(await readFile(join(file.folder, file.path), 'utf8'))
  },
})
