import { randomInt } from 'node:crypto'
import { BadRequest, NotFound } from '@feathersjs/errors'
import type { NullableId } from '@feathersjs/feathers'
import { contactsOf } from '@records/people/contacts'
import { CODE_LIFETIME } from '@records/people/code-lifetime'
import type { ContactVerification } from '@records/people/contact-verification'
import type { PhoneContact, UserProfile } from '@records/people/user-profile'
import type { Call } from '../access/caller'
import type { Values } from '../access/record-service'
import { hashPassword, isPassword } from '../access/secrets/passwords'
import { countTry } from '../access/secrets/tries'
import type { SiteServer } from '../access/site-server'
import type { Database } from '../database/connection'
import { insertRecord, updateRecords, visibleColumns } from '../database/records'
import { sql } from '../database/sql'
import { tables } from '../database/tables'
import { codeSender } from './send-code'

const MOST_WRONG_TRIES = 5

/** What a client says about a code; whose it is and how long it lasts is not for the client to say. */
type Said = Partial<ContactVerification['data']> | undefined

const isOwn = (uid: string) => sql`data ->> 'user_uuid' = ${uid}`

/** Proves that an e-mail address or a phone of the own profile is one's own. */
export const verification = ({ database, settings, trialSchools }: SiteServer) => ({
  /** Sends a code. */
  async create(body: Values, { caller: { uid, site_uuid } }: Call) {
    const { contact_type, referance_uuid, prefix_code } = (body.data as Said) ?? {}
    if (contact_type !== 'email' && contact_type !== 'phone') throw new BadRequest('An e-mail address or a phone?')
    const sender = codeSender({ settings, trialSchools }, { site_uuid, contact_type })
    const { address, to } = await findContact(database, uid, contact_type, referance_uuid)
    await countTry(database, { kind: 'contact code', account: `${uid} ${to.toLowerCase()}` })

    const code = String(randomInt(100_000, 1_000_000))
    const data = { site_uuid, user_uuid: uid, contact_type, referance_uuid, prefix_code, otp: '', url_link: '' }
    const record = await insertRecord<ContactVerification>(database, tables.verification, {
      site_uuid,
      data: { ...data, expiry: Date.now() + CODE_LIFETIME },
      verification_status: 'Pending',
      send_status: '',
      code_hash: await hashPassword(code),
      address,
      tries: 0,
    })
    await sender.send(to, `Your verification code is ${record.data.prefix_code.code}-${code}. It lasts ten minutes.`)
    const [sent] = await updateRecords(
      database,
      tables.verification,
      { send_status: sender.status },
      sql`id = ${record.id}`,
    )
    return sent
  },

  /** Tries a code: the page holds its record, or nothing. */
  async find({ query, caller }: Call) {
    const { otp, referance_uuid, prefix_code } = (query.data as Said) ?? {}
    if (typeof otp !== 'string' && typeof otp !== 'number') return { total: 0, data: [] }
    // Counted before it is compared, so that many tries at once gain nothing.
    const open = await database.rows<{ id: number; code_hash: string }>(sql`
      UPDATE verification SET tries = tries + 1
      WHERE ${isOwn(caller.uid)} AND data ->> 'referance_uuid' = ${String(referance_uuid)}
        AND data #>> '{prefix_code,code}' = ${String(prefix_code?.code)} AND (data ->> 'expiry')::numeric > ${Date.now()}
        AND verification_status = 'Pending' AND tries < ${MOST_WRONG_TRIES}
      RETURNING id, code_hash`)
    for (const { id, code_hash } of open) {
      if (!(await isPassword(String(otp), code_hash))) continue
      const data = await database.rows(sql`
        UPDATE verification SET matched = true, tries = tries - 1 WHERE id = ${id}
        RETURNING ${visibleColumns(tables.verification)}`)
      return { total: data.length, data }
    }
    return { total: 0, data: [] }
  },

  /** Ends a code that has done its work. */
  async patch(id: NullableId, _body: Values, { caller }: Call) {
    const changes = { verification_status: 'Verified' }
    const where = sql`id = ${Number(id) || 0} AND ${isOwn(caller.uid)} AND matched`
    const [record] = await updateRecords(database, tables.verification, changes, where)
    if (!record) throw new NotFound('No such code has been entered')
    return record
  },
})

/** A contact whose code has been entered: the row of the profile, and the address that it had when the code was sent. */
export interface Proof {
  uuid: string
  address: string
}

export const findProofs = (database: Database, uid: string) =>
  database.rows<Proof>(sql`
    SELECT data ->> 'referance_uuid' AS uuid, address FROM verification
    WHERE ${isOwn(uid)} AND matched AND verification_status = 'Pending'`)

async function findContact(database: Database, uid: string, type: 'email' | 'phone', uuid: unknown) {
  const [profile] = await database.rows<Pick<UserProfile, 'contact_details'>>(
    sql`SELECT contact_details FROM user_profile WHERE user_uid = ${uid}`,
  )
  const row = contactsOf(profile?.contact_details)[type].find((one) => typeof one === 'object' && one.uuid === uuid)
  if (typeof row !== 'object') throw new NotFound('Your profile has no such contact')
  if ('email_address' in row) return { address: row.email_address, to: row.email_address }
  return { address: row.phone_number, to: dialled(row) }
}

/** "+919876543210". More than ten digits begin with their own country's code. */
function dialled({ country_code, phone_number }: PhoneContact): string {
  const digits = phone_number.replace(/\D/g, '').replace(/^0+/, '')
  return `+${digits.length > 10 ? '' : country_code.replace(/\D/g, '')}${digits}`
}
