import { BadRequest } from '@feathersjs/errors'
import type { ColumnType } from './tables'

/** The form in which a column takes a value that a client sent. */
export function columnValue(type: ColumnType, value: unknown): unknown {
  if (value === null || value === undefined) return null
  switch (type) {
    case 'jsonb':
      return JSON.stringify(value)
    case 'text':
      if (typeof value === 'object') break
      return String(value)
    case 'boolean':
      if (typeof value === 'boolean') return value
      if (value === 'true' || value === 'false') return value === 'true'
      break
    case 'integer':
      if (value !== '' && Number.isSafeInteger(Number(value))) return Number(value)
      break
    case 'timestamptz':
    case 'date':
      if (typeof value === 'string' && !Number.isNaN(Date.parse(value))) return dateValue(type, value)
  }
  throw new BadRequest(`${JSON.stringify(value)} is no ${type}`)
}

/**
 * A calendar day may come as an instant instead: local midnight of the day after it, as files are read.
 * Twelve hours earlier it is the day meant, from UTC-11 to UTC+12.
 */
function dateValue(type: ColumnType, value: string): string {
  if (type === 'date' && value.length === 10) return value
  const instant = new Date(value)
  if (type === 'timestamptz') return instant.toISOString()
  return new Date(instant.getTime() - 12 * 3_600_000).toISOString().slice(0, 10)
}
