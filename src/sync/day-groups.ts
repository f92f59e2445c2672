/*
 * Turns a month's sync log into one group for each day that has a readable line, in the order of
 * the days. Each line is decoded and parsed on its own, then the entries of a day's runs are
 * joined by outcome and direction.
 */
import {
  DIRECTIONS,
  type Direction,
  LOG_SEPARATOR,
  type MonthLog,
  type ServiceEntry,
  type SyncLogEntry,
} from '@records/sync'

/** All the runs of one day, as if they were one. */
export interface DayGroup extends SyncLogEntry {
  day: Date
}

/** `month` counts from 1. Lines that cannot be read are skipped. */
export function dayGroups(log: MonthLog, year: number, month: number): DayGroup[] {
  const days = Object.entries(log).sort(([one], [other]) => Number(one) - Number(other))
  return days.flatMap(([day, lines]) => {
    const runs = lines.flatMap((line) => readLine(line) ?? [])
    const last = runs.at(-1)
    if (!last) return []
    const all = (part: 'success' | 'error') => byDirection((direction) => runs.flatMap((run) => run[part][direction]))
    // Date counts months from 0, so 2024, 3 and '02' give 2 March, local time.
    const date = new Date(year, month - 1, Number(day))
    return { day: date, schoolName: last.schoolName, success: all('success'), error: all('error') }
  })
}

export const hasEntries = (part: Record<Direction, ServiceEntry[]>) => DIRECTIONS.some((each) => part[each].length)

const byDirection = (entriesOf: (direction: Direction) => ServiceEntry[]) => ({
  LocalToWeb: entriesOf('LocalToWeb'),
  WebToLocal: entriesOf('WebToLocal'),
})

function readLine(line: string): SyncLogEntry | undefined {
  try {
    // `atob` yields one character per byte; without this step, letters outside ASCII would be
    // garbled.
    const text = new TextDecoder().decode(Uint8Array.from(atob(line), (sign) => sign.charCodeAt(0)))
    // Only the first separator ends the prefix; a school's name may contain the same text.
    const { schoolName, success, error } = JSON.parse(text.split(LOG_SEPARATOR).slice(1).join(LOG_SEPARATOR))
    const read = (part?: Partial<SyncLogEntry['error']>) => byDirection((each) => part?.[each]?.filter(Boolean) ?? [])
    return { schoolName, success: read(success), error: read(error) }
  } catch (error) {
    console.warn('A line of the sync log cannot be read', error)
    return undefined
  }
}
