import { isHostedRole } from '@/store/who'
import { app } from './server-client'

/** Who the site server says that it serves: the school of a school's own server. */
export async function serverIdentity(): Promise<{ customer_uuid: string | null } | null> {
  const answer = await app.service('files-read').get('./../../../.whoami')
  return (typeof answer === 'string' ? JSON.parse(answer) : answer) as { customer_uuid: string | null } | null
}

export async function isHostedServer(): Promise<boolean> {
  return isHostedRole(await app.service('get-server-role').find({ query: {} }))
}

/** Whether a school's own server knows its school and holds all of its media. */
export async function isSchoolServerReady(): Promise<boolean> {
  const identity = await serverIdentity()
  if (!identity?.customer_uuid) return false
  const media = app.service('media')
  const [present, all] = await Promise.all([
    media.find({ query: { status: true, $limit: 0 } }),
    media.find({ query: { $limit: 0 } }),
  ])
  return present.total === all.total
}
