import { app, mediaBaseUrl } from '@/api/server-client'

/** How stored answers name a learner's recording. */
const UPLOAD = /^\.\/\.\.\/userUploadedData\/([\w-]+)$/

export type MediaFolder = 'image' | 'audio' | 'video' | 'words_media/audio'

/** Where a course's file lies; "" for a name that would lead anywhere else. */
export function mediaAddress(folder: MediaFolder, file = '', base = mediaBaseUrl()): string {
  const upload = UPLOAD.exec(file)
  if (upload) return `${app.MEDIA_URL}/userUploadedData/${upload[1]}`
  const isPlainName = /^[^./\\][^/\\]*$/.test(file)
  return isPlainName ? `${base}/${folder}/${encodeURIComponent(file)}` : ''
}
