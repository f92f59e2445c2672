import { BadRequest } from '@feathersjs/errors'

// Far above what any screen asks or writes in a school of 1,500, and far below what would make the others wait.
const MOST_CONDITIONS = 24
/** A list may name everybody in the school. */
const MOST_LISTED = 20_000
const MOST_TEXT_IN_A_QUERY = 1_000_000

export const MOST_ROWS = 20_000
/** A dashboard may ask who has made each evaluated attempt of a year. */
export const MOST_NARROW_ROWS = 100_000

/** Refuses a query that takes long merely because there is so much of it. */
export function checkQuerySize(query: object): void {
  let [conditions, listed, text] = [0, 0, 0]

  function weigh(value: unknown, isListed: boolean): void {
    if (typeof value === 'string') text += value.length
    const entries = typeof value === 'object' && value !== null ? Object.entries(value) : []
    if (isListed) listed += entries.length
    else conditions += entries.length
    if (conditions > MOST_CONDITIONS || listed > MOST_LISTED || text > MOST_TEXT_IN_A_QUERY) {
      throw new BadRequest(`A query may have ${MOST_CONDITIONS} conditions and name ${MOST_LISTED} values`)
    }
    for (const [key, inner] of entries) weigh(inner, isListed || (Array.isArray(inner) && key !== '$or'))
  }
  weigh(query, false)
}

/** Products bring large records. Of the others, a log that names every learner who leaves the school is the largest. */
const megabytesOfARecord: Record<string, number> = { assets: 50, defs: 50, products: 50 }

export function checkRecordSize(tableName: string, values: unknown[]): void {
  const megabytes = megabytesOfARecord[tableName] ?? 4
  const size = values.reduce<number>((sum, value) => sum + (typeof value === 'string' ? value.length : 0), 0)
  if (size > megabytes * 1024 * 1024) throw new BadRequest(`A record may have up to ${megabytes} MB`)
}
