import type { DefRecord, KeyId } from '@records/school/def-record'
import { findDefinition } from '@/api/school-records'
import { app } from '@/api/server-client'

/** The school's record of one kind, for a screen that cannot do without it. */
export async function getDefinition<Kind extends KeyId>(keyid: Kind): Promise<DefRecord<Kind>> {
  const record = await findDefinition(keyid)
  if (!record) throw new Error(`The school has no ${keyid}`)
  return record
}

export function saveDefinition<Kind extends KeyId>({ id }: DefRecord<Kind>, keydata: DefRecord<Kind>['keydata']) {
  return app.service('defs').patch(id, { keydata })
}

/** Changes the record as the server has it now, or makes it where the school has none. */
export async function changeList<Kind extends 'enumeration' | 'product_to_class'>(
  keyid: Kind,
  change: (stored: DefRecord<Kind>['keydata'] | undefined) => DefRecord<Kind>['keydata'],
): Promise<DefRecord> {
  const record = await findDefinition(keyid)
  const keydata = change(record?.keydata)
  return record ? saveDefinition(record, keydata) : app.service('defs').create({ keyid, keydata })
}

/** The list with this entry in the place of its older self, or at the end. */
export function withEntry<Entry>(entries: Entry[], entry: Entry, key: keyof Entry): Entry[] {
  const place = entries.findIndex((other) => other[key] === entry[key])
  return place < 0 ? [...entries, entry] : entries.map((other, index) => (index === place ? entry : other))
}
