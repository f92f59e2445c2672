import { BadRequest, NotAuthenticated } from '@feathersjs/errors'
import type { OpenCall } from '../access/caller'
import type { Store } from '../access/site-server'
import type { Database } from '../database/connection'
import { json, sql } from '../database/sql'
import { readSchoolFile, type SchoolFile } from './school-file'

/** Kept from the first account until the first sign-in. */
interface SetUp {
  /** "named": the server says which school it serves. */
  stage: 'begun' | 'named' | 'finished'
  /** Digest of the ticket of the browser that runs it. */
  ticket?: string
}

export async function readSetUp({ database, settings }: Store): Promise<SetUp> {
  if (settings.hosted) return { stage: 'finished' }
  const [state] = await database.rows<{ kept: SetUp | null; hasPeople: boolean }>(sql`
    SELECT (SELECT value FROM server_state WHERE key = 'set-up') AS kept, EXISTS (SELECT FROM users) AS "hasPeople"`)
  return state?.kept ?? { stage: state?.hasPeople ? 'finished' : 'begun' }
}

export async function keepSetUp(database: Database, changes: SetUp): Promise<void> {
  await database.rows(sql`
    INSERT INTO server_state VALUES ('set-up', ${json(changes)})
    ON CONFLICT (key) DO UPDATE SET value = server_state.value || excluded.value`)
}

/** Closes the window for good, and takes the first password off the card. */
export async function endSetUp(database: Database): Promise<void> {
  await database.rows(sql`DELETE FROM server_state WHERE key = 'set-up'`)
}

/** Lets a call of nobody through while the server is being set up, and answers the school that it is for. */
export async function duringSetUp(store: Store, { site_uuid }: Pick<OpenCall, 'site_uuid'>): Promise<SchoolFile> {
  if ((await readSetUp(store)).stage === 'finished') throw new NotAuthenticated('This server is set up already.')
  const school = await readSchoolFile(store.settings)
  const { customer_uuid } = school.customerInfo
  if (site_uuid && site_uuid !== customer_uuid) throw new BadRequest("The school's file names another school.")
  return school
}
