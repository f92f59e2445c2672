/** "05:30" or "1:02:03" in seconds; any other text counts nothing. */
export function clockSeconds(text: unknown): number {
  const parts = String(text).split(':')
  if (parts.length !== 2 && parts.length !== 3) return 0
  return parts.reduce((sum, part) => sum * 60 + (parseInt(part, 10) || 0), 0)
}

/** 7 as "07"; longer numbers keep all their digits. */
export const twoDigit = (number: number): string => String(number).padStart(2, '0')

/** Sums come from the database as numbers, as texts or not at all. */
type Milliseconds = number | string | null | undefined

const secondsOf = (duration: Milliseconds) => Math.floor(Number(duration ?? 0) / 1000)

/** "62:05": the minutes never wrap. */
export function minutesSecondsText(duration: Milliseconds): string {
  const seconds = secondsOf(duration)
  return [Math.floor(seconds / 60), seconds % 60].map(twoDigit).join(':')
}

/** "25:02:05": the hours never wrap. */
export function hoursMinutesSecondsText(duration: Milliseconds): string {
  const seconds = secondsOf(duration)
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].map(twoDigit).join(':')
}

/** "25:02" */
export const hoursAndMinutes = (duration: Milliseconds): string => hoursMinutesSecondsText(duration).slice(0, -3)

/** For charts: 12 minutes and 7 seconds are 12.07. */
export const minutesDotSeconds = (duration: Milliseconds): number =>
  Number(minutesSecondsText(duration).replace(':', '.'))

/** An estimate in seconds as "1:02:05 Hrs" or "2:05 Mins". */
export function fancyTimeFormat(seconds: number): string {
  const [clock, unit] = seconds >= 3600 ? [hoursMinutesSecondsText, 'Hrs'] : [minutesSecondsText, 'Mins']
  return `${clock(seconds * 1000).replace(/^0/, '')} ${unit}`
}
