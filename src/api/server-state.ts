import { storage } from '@/store/storage'
import { isHostedRole } from '@/store/who'
import { countRecords } from './count-records'
import { app } from './server-client'
import { settings } from './settings'

export const IDENTITY = './../../../.whoami'

interface Identity {
  customer_uuid: string | null
  /** The school may be named already, and the last steps still to do. */
  isSettingUp?: boolean
}

const MINUTE = 60_000

/** What the site server has written of itself into a page that has just come. Later it is asked. */
export const serverInPage = () => (performance.now() < MINUTE ? settings.SERVER : undefined)

/** Who the site server says that it serves: the school of a school's own server. */
export async function serverIdentity(): Promise<Identity | null> {
  const answer = await app.service('files-read').get(IDENTITY)
  return (typeof answer === 'string' ? JSON.parse(answer) : answer) as Identity | null
}

export async function isHostedServer(): Promise<boolean> {
  return isHostedRole(await app.service('get-server-role').find({ query: {} }))
}

/** Whether a school's own server is set up and holds all of its media, and this browser has been told the password. */
export async function isSchoolServerReady(): Promise<boolean> {
  const [identity, { present, all }] = await Promise.all([serverIdentity(), countMedia()])
  const isSetUp = identity?.customer_uuid && !identity.isSettingUp && !storage.get('setUpTicket')
  return Boolean(isSetUp) && present === all
}

export async function countMedia(): Promise<{ present: number; all: number }> {
  const [present, all] = await Promise.all([countRecords('media', { status: true }), countRecords('media')])
  return { present, all }
}
