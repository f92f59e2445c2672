import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { NotFound } from '@feathersjs/errors'
import type { Call } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { findInstalledFile } from './installed-file'
import { filePlaces } from './places'

/** Drawing programs write other encodings too: the first bytes say which, or else the first line. */
function textOf(file: Buffer): string {
  const [first, second] = file
  if (first === 0xff && second === 0xfe) return new TextDecoder('utf-16le').decode(file)
  if (first === 0xfe && second === 0xff) return new TextDecoder('utf-16be').decode(file)
  const [, named = ''] = /^<\?xml[^>]*\sencoding=["']([\w-]+)/.exec(file.toString('latin1', 0, 200)) ?? []
  const isSingleByte = /^(iso-8859-[1-9]|windows-125[0-8])$/i.test(named)
  return new TextDecoder(isSingleByte ? named : 'utf-8').decode(file)
}

/** The markup of a drawing whose parts are worked with, as it lies there: who shows it cleans it. */
export const getSvgContent = ({ settings }: SiteServer) => ({
  async find({ query: { asset } }: Call) {
    const name = String(asset)
    const file = /\.svg$/i.test(name) ? await findInstalledFile(filePlaces(settings).media, 'image', name) : undefined
    if (!file) throw new NotFound(`There is no drawing ${name}`)
    return textOf(await readFile(join(file.folder, file.path)))
  },
})
