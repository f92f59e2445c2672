import { createSecretKey, type KeyObject, randomBytes } from 'node:crypto'
import { type Database, openDatabase } from '../database/connection'
import { useTimeZone } from '../database/log-sums'
import { migrate } from '../database/migrations'
import { json, sql } from '../database/sql'
import type { Settings } from '../settings'
import { type Presence, watchPresence } from './sessions/presence'

/** What every service can reach. */
export interface SiteServer {
  settings: Settings
  database: Database
  presence: Presence
  /** Signs the tokens of sessions; the same for all processes and after a restart. */
  tokenSecret: KeyObject
  /** Nobody there has an address or a phone: the codes that would be sent are kept in a file. */
  trialSchools: string[]
}

/** Its records and its files: all that work without a caller needs. */
export type Store = Pick<SiteServer, 'database' | 'settings'>

export async function openSiteServer(asked: Settings, trialSchools: string[] = []): Promise<SiteServer> {
  const database = await openDatabase(asked)
  await migrate(database)
  const settings = { ...asked, timeZone: await useTimeZone(database, asked.timeZone) }
  return {
    settings,
    database,
    presence: watchPresence(database, settings),
    tokenSecret: await keptSecret(database),
    trialSchools,
  }
}

async function keptSecret(database: Database): Promise<KeyObject> {
  const [kept] = await database.rows<{ value: string }>(sql`
    INSERT INTO server_state VALUES ('token secret', ${json(randomBytes(32).toString('base64'))})
    ON CONFLICT (key) DO UPDATE SET value = server_state.value
    RETURNING value`)
  if (!kept) throw new Error('The database keeps no secret for the sessions')
  // A key that each token had to make from the text anew would cost almost a millisecond for every page that comes back.
  return createSecretKey(kept.value, 'utf8')
}
