import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { readSetUp } from '../school/set-up-window'
import type { Settings } from '../settings'
import { readPublicSchool } from '../sign-in/find-school'

export const roleOfServer = ({ hosted }: Settings) => (hosted ? 'WEB_HOST' : 'LOCAL')

/**
 * What every page would ask first: whose server this is. While it is being set up, or copies its media, the page asks
 * nevertheless, and more than once: that changes while it is open.
 */
export async function describeServer({ database, settings }: SiteServer) {
  const role = roleOfServer(settings)
  if (settings.hosted) return { role, school: null }
  const [isMissing] = await database.rows(sql`SELECT FROM media WHERE status IS NOT TRUE LIMIT 1`)
  const { stage } = await readSetUp({ database, settings })
  const school = await readPublicSchool(database, sql`TRUE`)
  return stage === 'finished' && school && !isMissing ? { role, school: school.keydata } : undefined
}
