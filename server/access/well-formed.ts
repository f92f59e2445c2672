import { BadRequest, NotFound } from '@feathersjs/errors'
import type { HookContext } from '@feathersjs/feathers'
import { TOO_LARGE } from '@records/largest-message'

/** Far deeper than a course tree. */
const MOST_LEVELS = 100
/** Twice as many as in a log that names everybody in a large school. Their number takes long, hardly their length. */
const MOST_VALUES = 100_000
/** As keys, these would take the place of what every object can do. */
const reservedKeys = ['__proto__', 'toString', 'valueOf']

/** Services can count on an id that is a text, a number or null, on a body that is a record or a list, and on plain data. */
export function checkForm(context: HookContext): void {
  const { method, id, data, params } = context
  checkData([id, data, params.query])

  // All of these mean the rows that the query names.
  const hasNoId = [undefined, 'null', '""', '{}'].includes(JSON.stringify(id))
  if (hasNoId && (method === 'patch' || method === 'remove')) context.arguments[0] = null
  else if (hasNoId && method === 'get') throw new NotFound('Which record?')
  else if (!hasNoId && typeof id !== 'string' && typeof id !== 'number') throw new BadRequest('This is no id')

  const hasBody = typeof data === 'object' && data !== null
  if (!hasBody && (method === 'create' || method === 'patch')) throw new BadRequest('A record is missing')
}

function checkData(data: unknown): void {
  let values = 0

  function check(value: unknown, levels: number): void {
    if (typeof value !== 'object' || value === null) return
    if (!levels || ArrayBuffer.isView(value)) throw new BadRequest('This is no plain data')
    for (const key of reservedKeys) if (Object.hasOwn(value, key)) throw new BadRequest(`Nothing is called ${key}`)
    const inner = Object.values(value)
    if ((values += inner.length) > MOST_VALUES) throw new BadRequest(TOO_LARGE)
    for (const one of inner) check(one, levels - 1)
  }
  check(data, MOST_LEVELS)
}

/** "By uid" is one uid or a list of them, never a condition that could mean all. */
export function namesRecords(condition: unknown): boolean {
  const isList = typeof condition === 'object' && condition !== null && '$in' in condition
  const uids = isList ? condition.$in : condition
  return Array.isArray(uids) || (typeof uids === 'string' && uids !== '')
}

/** What clients call a record that they make themselves. */
export const isUuid = (value: unknown) => /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(String(value))
