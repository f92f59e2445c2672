/*
 * Serves the accounts, where a patch means different things by who sends it. People change their
 * own activity and security answers, while managers change the status of others or reset their
 * passwords. A deactivation and a reset also end the sessions of that account, so that an open
 * sign-in does not outlast them.
 */
import { Forbidden } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import type { SecurityQuestion, User } from '@records/people/user'
import type { Call } from '../access/caller'
import { recordService, type Values } from '../access/record-service'
import { newPasscode } from '../access/secrets/pass-codes'
import { answerColumns } from '../access/secrets/security-answers'
import type { SiteServer } from '../access/site-server'
import { updateRecords } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { endSessions } from '../sign-in/sessions'
import { protectAdmins } from './admin-accounts'

export const users = (site: SiteServer) => {
  const { database } = site
  const service = recordService<User>(site, tables.users, {
    namedBy: 'uid',
    async patch({ status, loggedin, activity_status, password_recovery }, stored, { caller }) {
      const { uid } = stored
      if (uid === caller.uid) {
        const answers = password_recovery
          ? await changedAnswers(uid, password_recovery as SecurityQuestion[])
          : undefined
        const changes = { loggedin, activity_status, ...answers }
        // A status sent for one's own account is ignored. If nothing else was sent, the stored row
        // goes back in place of an empty change.
        return Object.values(changes).some((value) => value !== undefined) ? changes : stored
      }
      if (caller.kind !== 'manager') throw new Forbidden('This account belongs to somebody else')
      await protectAdmins(database, caller, [uid])
      // Takes both false and the text "false", as a client may send either.
      if (String(status) === 'false') await endSessions(database, uid)
      return { status }
    },
  })

  /** The own profile sends its answers with every Save. Undefined when the account has them already. */
  async function changedAnswers(uid: string, sent: SecurityQuestion[]) {
    const [account] = await database.rows<{ recovery_answers: (string | null)[] | null }>(
      sql`SELECT recovery_answers FROM users WHERE uid = ${uid}`,
    )
    const stored = account?.recovery_answers ?? []
    const columns = await answerColumns(sent, stored)
    // Compares hashes place by place, with a missing one counted as null. This relies on
    // answerColumns, which gets the stored hashes, to return the same hash for an answer that has
    // not changed.
    return columns.recovery_answers.some((hash, place) => hash !== (stored[place] ?? null)) ? columns : undefined
  }

  /** Back to a pass code, with which the person chooses a new password. */
  async function resetPasscode({ query, caller, site_uuid }: Call) {
    if (caller.kind !== 'manager') throw new Forbidden('Your role resets no passwords')
    const uid = String(query.uid)
    await protectAdmins(database, caller, [uid])
    // The old password goes in the same update that sets the pass code, so the two are not valid
    // side by side.
    const changes = { password: null, passcode: newPasscode() }
    const isOfSchool = sql`uid = ${uid} AND site_uuid = ${site_uuid}`
    const changed = await updateRecords<User>(database, tables.users, changes, isOfSchool)
    // A uid from another school changes no row, and so ends no sessions there.
    if (changed.length) await endSessions(database, uid)
    return changed
  }

  return {
    ...service,
    // A reset takes the account from the query's uid and ignores both the id and the body.
    patch: (id: NullableId, changes: Values, call: Call) =>
      call.query.queryType === 'resetPasscode' ? resetPasscode(call) : service.patch(id, changes, call),
  }
}
