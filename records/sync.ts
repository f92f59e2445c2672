/** From a school's own server to the hosted one, and back. */
export const DIRECTIONS = ['LocalToWeb', 'WebToLocal'] as const
export type Direction = (typeof DIRECTIONS)[number]

/** Of a run that has completed: how many records have travelled, by service. Those without any are left out. */
export type SyncResult = Record<Direction, Record<string, number>>

/** One service's part of a run, in one direction. */
export interface ServiceEntry {
  time: string
  serviceName: string
  /** How many have travelled. */
  records?: number
  /** Why it has failed. */
  reason?: string
}

/** One run. A line of the log is, in Base64, any text, `LOG_SEPARATOR`, and this as JSON. */
export interface SyncLogEntry {
  schoolName: string
  success: Record<Direction, ServiceEntry[]>
  error: Record<Direction, ServiceEntry[]>
}
export const LOG_SEPARATOR = ' - info: '

/** The lines of a month, by day. */
export type MonthLog = Record<string, string[]>
