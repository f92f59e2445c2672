import { Forbidden } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import type { SecurityQuestion, User } from '@records/people/user'
import type { Call, Caller } from '../access/caller'
import { recordService, type Values } from '../access/record-service'
import { answerColumns } from '../access/secrets/security-answers'
import type { SiteServer } from '../access/site-server'
import { updateRecords } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { protectAdmins } from './admin-accounts'
import { newPasscode } from './create-person'

export const users = (site: SiteServer) => {
  const { database } = site
  const service = recordService<User>(site, tables.users, {
    namedBy: 'uid',
    async patch({ status, loggedin, activity_status, password_recovery }, { uid }, { caller }) {
      if (uid === caller.uid) {
        const answers = password_recovery ? await changedAnswers(uid, password_recovery as SecurityQuestion[]) : {}
        return { loggedin, activity_status, ...answers }
      }
      if (caller.kind !== 'manager') throw new Forbidden('This account belongs to somebody else')
      await protectAdmins(database, caller, [uid])
      if (String(status) === 'false') await endSessions(uid, caller)
      return { status }
    },
  })

  async function changedAnswers(uid: string, sent: SecurityQuestion[]) {
    const [stored] = await database.rows<{ recovery_answers: (string | null)[] | null }>(
      sql`SELECT recovery_answers FROM users WHERE uid = ${uid}`,
    )
    return answerColumns(sent, stored?.recovery_answers ?? [])
  }

  const endSessions = (uid: string, { site_uuid }: Caller) =>
    database.rows(
      sql`UPDATE users SET session_round = session_round + 1 WHERE uid = ${uid} AND site_uuid = ${site_uuid}`,
    )

  /** Back to a pass code, with which the person chooses a new password. */
  async function resetPasscode({ query, caller, site_uuid }: Call) {
    if (caller.kind !== 'manager') throw new Forbidden('Your role resets no passwords')
    const uid = String(query.uid)
    await protectAdmins(database, caller, [uid])
    await endSessions(uid, caller)
    const changes = { password: null, passcode: newPasscode(), is_synced: false }
    return updateRecords<User>(database, tables.users, changes, sql`uid = ${uid} AND site_uuid = ${site_uuid}`)
  }

  return {
    ...service,
    patch: (id: NullableId, changes: Values, call: Call) =>
      call.query.queryType === 'resetPasscode' ? resetPasscode(call) : service.patch(id, changes, call),
  }
}
