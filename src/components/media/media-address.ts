import { app, mediaBaseUrl } from '@/api/server-client'

/** How stored answers name a learner's recording. */
const UPLOAD = /^\.\/\.\.\/userUploadedData\/([\w-]+)$/

/** Where a course's file lies; "" for a name that would lead anywhere else. */
export function mediaAddress(kind: 'image' | 'audio' | 'video', file = ''): string {
  const upload = UPLOAD.exec(file)
  if (upload) return `${app.MEDIA_URL}/userUploadedData/${upload[1]}`
  const isPlainName = /^[^./\\][^/\\]*$/.test(file)
  return isPlainName ? `${mediaBaseUrl()}/${kind}/${encodeURIComponent(file)}` : ''
}
