import { phoneBridge } from '@/api/phone-bridge'
import { app, mediaBaseUrl } from '@/api/server-client'
import { settings } from '@/api/settings'

export type MediaFolder = 'image' | 'audio' | 'video' | 'words_media/audio' | 'words_media/image' | 'words_media/video'

const UPLOADS = 'userUploadedData'

/** Where a recording lies: always on the school's own server. */
export const uploadAddress = (uploadId: string): string => `${app.MEDIA_URL}/${UPLOADS}/${encodeURIComponent(uploadId)}`

/** One of the application's own sounds; the phone app keeps them elsewhere. */
export const staticSoundAddress = (file: string): string =>
  `${phoneBridge ? `${settings.STATIC_AUDIO_PATH}/` : ''}statics/${file}`

/** Where a course's file lies; "" for no name, and for one that would leave the media folder. */
export function mediaAddress(folder: MediaFolder, file?: string | null, base = mediaBaseUrl()): string {
  const isAddress = /^(\/|[a-z]+:\/\/)|\\/i
  if (!file || isAddress.test(file)) return ''
  const path: string[] = []
  for (const name of `${folder}/${file}`.split('/')) {
    if (name === '..' && !path.pop()) return ''
    if (!['', '.', '..'].includes(name)) path.push(name)
  }
  if (path[0] === UPLOADS) return uploadAddress(path.slice(1).join('/'))
  return [base, ...path.map(encodeURIComponent)].join('/')
}
