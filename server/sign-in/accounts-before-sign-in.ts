import { BadRequest, Conflict, Forbidden, NotAuthenticated } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { BIRTH_QUESTIONS, SECURITY_QUESTIONS } from '@records/people/security-questions'
import type { User } from '@records/people/user'
import type { OpenCall } from '../access/caller'
import { isLearner } from '../access/reach'
import type { Values } from '../access/record-service'
import { hashPassword, isPassword } from '../access/secrets/passwords'
import { limitTries, type Try } from '../access/secrets/tries'
import type { SiteServer } from '../access/site-server'
import { updateRecords } from '../database/records'
import { allOf, type Sql, sql } from '../database/sql'
import { tables } from '../database/tables'
import { checkUserName } from '../school/user-names'
import { endSessions, findByPassword, isNamed } from './sessions'

const HALF_AN_HOUR = 30 * 60_000

type StoredAccount = User & { recovery_answers: (string | null)[] | null }

/**
 * What the login screen may ask about accounts while nobody is signed in: whether a name exists, the security questions
 * of somebody who forgot the password, and the account of somebody who has a pass code and chooses name and password.
 * Nothing else, each answer as short as the screen needs it, and all of it limited to a number of tries.
 */
export const accountsBeforeSignIn = ({ database, settings }: SiteServer) => {
  async function findAccount(where: Sql): Promise<StoredAccount | undefined> {
    const [account] = await database.rows<StoredAccount>(sql`SELECT * FROM users WHERE ${where}`)
    return account
  }

  const limited = <Account>(who: Try, { connection }: OpenCall, attempt: () => Promise<Account | undefined>) =>
    limitTries(database, { ...who, address: connection.address }, attempt)

  const page = (rows: unknown[]) => ({ total: rows.length, limit: 1, skip: 0, data: rows })

  /** Whether the account exists and may sign in. Asked after a refused sign-in, which is counted by itself. */
  async function lookUpName(username: string, call: OpenCall) {
    const account = await limited({ kind: 'user name', account: username.toLowerCase() }, call, () => {
      const conditions = [isNamed(username)]
      if (settings.hosted) conditions.push(sql`site_uuid = ${call.site_uuid}`)
      return findAccount(allOf(conditions))
    })
    return page(account ? [{ status: account.status }] : [])
  }

  /** A birthday is no secret. What it opens for a learner is little. */
  const questionsFor = async (account: User) =>
    (await isLearner(database, account, account.uid))
      ? SECURITY_QUESTIONS
      : SECURITY_QUESTIONS.filter((question) => !BIRTH_QUESTIONS.includes(question))

  async function findQuestions(username: string, call: OpenCall) {
    const account = await limited({ kind: 'sign-in', account: username.toLowerCase() }, call, () =>
      findAccount(isNamed(username)),
    )
    if (!account) return page([])
    const questions = await questionsFor(account)
    const answered = (account.password_recovery ?? []).filter((one) => one.answer && questions.includes(one.question))
    return page([{ id: account.id, password_recovery: answered.map(({ question }) => ({ question })) }])
  }

  /** The account, if this is its stored answer. */
  async function findByAnswer(id: unknown, { question, answer }: Values, call: OpenCall) {
    return limited({ kind: 'security answer', account: Number(id) }, call, async () => {
      const account = await findAccount(sql`id = ${Number(id)} AND status`)
      const isAsked = account && (await questionsFor(account)).includes(String(question))
      const stored = isAsked ? account.recovery_answers?.[SECURITY_QUESTIONS.indexOf(String(question))] : undefined
      return (await isPassword(String(answer), stored)) ? account : undefined
    })
  }

  async function findByPasscode(passcode: unknown, call: OpenCall) {
    if (!passcode || typeof passcode !== 'string') return undefined
    return limited({ kind: 'pass code' }, call, () => findAccount(sql`passcode = ${passcode} AND status`))
  }

  async function showPasscode(passcode: unknown, call: OpenCall) {
    const account = await findByPasscode(passcode, call)
    if (!account) return page([])
    const { id, username, uid, site_uuid } = account
    call.connection.choosingName = { site_uuid, until: Date.now() + HALF_AN_HOUR }
    return page([{ id, username, uid, passcode, site_uuid }])
  }

  /** The names already taken in the school of whoever has just shown a pass code. */
  async function listNames({ connection: { choosingName } }: OpenCall) {
    if (!choosingName || choosingName.until < Date.now()) return []
    return database.rows(sql`SELECT uid, username FROM users WHERE site_uuid = ${choosingName.site_uuid}`)
  }

  async function setPassword(account: User, password: unknown, username?: string) {
    if (typeof password !== 'string' || !password) throw new BadRequest('A password is missing')
    const changes = { username, password: await hashPassword(password), passcode: '' }
    const where = sql`id = ${account.id} AND passcode IS NOT DISTINCT FROM ${account.passcode}`
    const [changed] = await updateRecords<User>(database, tables.users, changes, where)
    if (!changed) return undefined
    await endSessions(database, account.uid)
    return { id: changed.id, username: changed.username }
  }

  /** The answer to a Save may get lost. Whoever sends it again shows as much as somebody who signs in. */
  async function findSaved(id: number, username: string, password: unknown, call: OpenCall) {
    const saved = await limited({ kind: 'sign-in', account: username }, call, async () => {
      const account = await findByPassword(database, { username, password })
      return account?.id === id ? account : undefined
    })
    if (!saved) throw new Forbidden('This pass code is no longer valid')
    return { id, username }
  }

  return {
    async find(call: OpenCall) {
      const { queryType, username, passcode, id, $limit } = call.query
      if (queryType === 'checkAnswer') return { total: (await findByAnswer(id, call.query, call)) ? 1 : 0 }
      if (typeof username === 'string') return findQuestions(username, call)
      if (username) return lookUpName(String((username as { $iLike?: unknown }).$iLike), call)
      if (passcode !== undefined) return showPasscode(passcode, call)
      if ($limit === -1) return listNames(call)
      throw new NotAuthenticated('Sign in first')
    },

    async patch(id: NullableId, { username, password }: Values, call: OpenCall) {
      const { queryType, passcode } = call.query
      if (queryType === 'recoverPassword') {
        const account = await findByAnswer(id, call.query, call)
        if (!account) throw new Forbidden('This is not the answer')
        const changed = await setPassword(account, password)
        if (!changed) throw new Conflict('Somebody else has just changed this account')
        return changed
      }
      const name = String(username).toLowerCase()
      const account = await findByPasscode(passcode, call)
      if (account?.id !== Number(id)) return findSaved(Number(id), name, password, call)
      await checkUserName(database, account.site_uuid, name)
      return (await setPassword(account, password, name)) ?? findSaved(account.id, name, password, call)
    },
  }
}
