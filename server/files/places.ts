import { join, resolve } from 'node:path'
import type { Settings } from '../settings'

/** Where files lie; of several folders, the first that has a file answers. */
export interface FilePlaces {
  /** What the products bring, and what belongs to the built-in word lists. */
  media: string[]
  branding: string[]
  uploads: string
}

export const demoMedia = resolve('server/demo/media')

export const filePlaces = ({ dataFolder, demo }: Pick<Settings, 'dataFolder' | 'demo'>): FilePlaces => ({
  media: [join(dataFolder, 'media'), ...(demo ? [demoMedia] : []), resolve('server/word-media/files')],
  branding: [
    join(dataFolder, 'branding'),
    ...(demo ? [resolve('server/demo/branding')] : []),
    resolve('server/files/branding'),
  ],
  uploads: join(dataFolder, 'uploads'),
})
