import { BadRequest } from '@feathersjs/errors'

// Far above what any screen asks or writes in a school of 1,500, and far below what would make the others wait.
const MOST_CONDITIONS = 24
/** A list may name everybody in the school. */
const MOST_VALUES = 20_000
const MOST_TEXT_IN_A_QUERY = 1_000_000

/** Where each value costs more than a comparison. */
const fewerValues: Record<string, number> = { 'get-words': 1_000, 'remove-uploaded-file': 200 }

export const MOST_ROWS = 20_000
/** A dashboard may ask who has made each evaluated attempt of a year. */
export const MOST_NARROW_ROWS = 100_000

/** Refuses a query that takes long merely because there is so much of it, whatever the service makes of it. */
export function checkQuerySize(query: object, service: string): void {
  const mostValues = fewerValues[service] ?? MOST_VALUES
  const { values, text } = weigh(query)
  if (values > mostValues || text > MOST_TEXT_IN_A_QUERY) throw new BadRequest(`A query may name ${mostValues} values`)
}

/** Of many records at once, screens change a word or two: each record takes as long as if it were alone. */
export function checkSharedChange(changes: object, records: number): void {
  const { values, text } = weigh(changes)
  if (records > 1 && (values * records > MOST_VALUES || text * records > MOST_TEXT_IN_A_QUERY)) {
    throw new BadRequest('This is too much to write into so many records at once')
  }
}

function weigh(value: unknown): { values: number; text: number } {
  const inner = typeof value === 'object' && value !== null ? Object.values(value) : []
  const weight = { values: inner.length, text: typeof value === 'string' ? value.length : 0 }
  for (const one of inner) {
    const { values, text } = weigh(one)
    weight.values += values
    weight.text += text
  }
  return weight
}

/** What is listed costs little; each condition is one more for the database to plan. */
export function checkConditions(conditions: object): void {
  let found = 0
  function count(value: unknown): void {
    if (typeof value !== 'object' || value === null) return
    const entries = Object.entries(value)
    if ((found += entries.length) > MOST_CONDITIONS) {
      throw new BadRequest(`A query may have ${MOST_CONDITIONS} conditions`)
    }
    for (const [key, inner] of entries) if (key === '$or' || !Array.isArray(inner)) count(inner)
  }
  count(conditions)
}

/** Products bring large records. Of the others, a log that names every learner who leaves the school is the largest. */
const megabytesOfARecord: Record<string, number> = { assets: 50, defs: 50, products: 50 }

export function checkRecordSize(tableName: string, values: unknown[]): void {
  const megabytes = megabytesOfARecord[tableName] ?? 4
  const size = values.reduce<number>((sum, value) => sum + (typeof value === 'string' ? value.length : 0), 0)
  if (size > megabytes * 1024 * 1024) throw new BadRequest(`A record may have up to ${megabytes} MB`)
}
