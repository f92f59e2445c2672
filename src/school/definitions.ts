import type { DefRecord, KeyId } from '@records/school/def-record'
import { extend, is } from 'quasar'
import { errorCode } from '@/api/refusals'
import { findDefinition } from '@/api/school-records'
import { app } from '@/api/server-client'
import { notifyFailure } from '@/mixins/screen/notices'
import { ask } from '@/mixins/screen/questions'

/** The school's record of one kind, for a screen that cannot do without it. */
export async function getDefinition<Kind extends KeyId>(keyid: Kind): Promise<DefRecord<Kind>> {
  const record = await findDefinition(keyid)
  if (!record) throw new Error(`The school has no ${keyid}`)
  return record
}

/** Saves a changed copy of what the record held when it was read. The server refuses it if that is no longer so. */
export async function saveDefinition<Kind extends KeyId>(
  record: DefRecord<Kind>,
  keydata: DefRecord<Kind>['keydata'],
): Promise<DefRecord> {
  if (is.deepEqual(keydata, record.keydata)) return record
  return app.service('defs').patch(record.id, { keydata, read: record.keydata })
}

/** Changes the record as the server has it now, or makes it where the school has none. */
export async function changeList<Kind extends 'enumeration' | 'product_to_class'>(
  keyid: Kind,
  change: (stored: DefRecord<Kind>['keydata'] | undefined) => DefRecord<Kind>['keydata'],
  tries = 3,
): Promise<DefRecord> {
  const record = await findDefinition(keyid)
  const keydata = change(record?.keydata)
  try {
    return await (record ? saveDefinition(record, keydata) : app.service('defs').create({ keyid, keydata }))
  } catch (error) {
    if (errorCode(error) !== 409 || tries <= 1) throw error
    return changeList(keyid, change, tries - 1)
  }
}

/** Its words are shown like those of a refusal by the server. */
export class ChangedMeanwhile extends Error {
  code = 409
}

/**
 * For a form that saves something as a whole. `known` is what it has read, and what it has tried to save since: the
 * answer to a Save may have got lost. Throws when somebody else has changed what is stored.
 */
export function replaceKnown(known: unknown[], stored: unknown, value: object): void {
  if (!known.some((one) => is.deepEqual(one, stored))) throw new ChangedMeanwhile()
  known.push(extend(true, {}, value))
}

/** For the `failed` of such a form's save: what was typed stays until its user says otherwise. */
export const orLoadAgain = (loadAgain: () => unknown) => async (error: unknown, whatDidNotHappen: string) => {
  if (errorCode(error) !== 409) return notifyFailure(error, whatDidNotHappen)
  const text = `${whatDidNotHappen}. It has been changed meanwhile.\nIf you load it again, your own changes are lost.`
  if (await ask({ title: 'Warning', text, yes: 'Load again', no: 'Cancel', isGrave: true })) await loadAgain()
}

/** The list with this entry in the place of the one that its form knows, or at the end. */
export function withEntry<Entry extends object>(
  entries: Entry[],
  entry: Entry,
  key: keyof Entry,
  known: unknown[],
): Entry[] {
  const place = entries.findIndex((other) => other[key] === entry[key])
  replaceKnown(known, entries[place], entry)
  return place < 0 ? [...entries, entry] : entries.map((other, index) => (index === place ? entry : other))
}
