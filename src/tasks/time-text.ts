import { date } from 'quasar'

/** The viewer's own day of an instant: "Mon, 07-Jan-2019". */
export function dayText(instant: string): string {
  return date.formatDate(new Date(instant), 'ddd, DD-MMM-YYYY')
}

/** Seconds as "1:02:05 Hrs" or "2:05 Mins". */
export function fancyTimeFormat(seconds: number): string {
  const hours = Math.floor(seconds / 3600)
  const [minutes, rest] = [Math.floor(seconds / 60) % 60, seconds % 60].map((part) => String(part).padStart(2, '0'))
  return hours ? `${hours}:${minutes}:${rest} Hrs` : `${Number(minutes)}:${rest} Mins`
}
