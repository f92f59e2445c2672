import { date } from 'quasar'

/** An instant, a calendar day ("2021-07-05"), or nothing. */
type Moment = Date | string | number | null | undefined

/** A calendar day is that day wherever the viewer is; the browser alone would read it as midnight in UTC. */
export function dateOf(moment: NonNullable<Moment>): Date {
  return new Date(typeof moment === 'string' && /^\d{4}-\d\d-\d\d$/.test(moment) ? `${moment}T00:00` : moment)
}

/** In the viewer's zone; null for no date. */
export function getDateFormat(moment: Moment, pattern = 'DD-MMM-YYYY'): string | null {
  return (moment && date.formatDate(dateOf(moment), pattern)) || null
}

/** False also where one of them is no date. */
export function checkDateIsGreaterOrNot(first: Moment, second: Moment): boolean {
  return Boolean(first && second && dateOf(first) > dateOf(second))
}

const writtenAs = (pattern: string) => (moment: Moment) => getDateFormat(moment, pattern) ?? ''

/** "2021-07-05": how days are stored and sent. */
export const calendarDay = writtenAs('YYYY-MM-DD')

/** "Mon, 05-Jul-2021" */
export const dayText = writtenAs('ddd, DD-MMM-YYYY')

/** "05-Jul-21" */
export const shortDayText = writtenAs('DD-MMM-YY')

/** "5-July-2021", "1-Mar-2022" */
export const listDayText = (moment: Moment): string => writtenAs('D-MMM-YYYY')(moment).replace('Jul', 'July')

/** "Thurs, 8-July-2021 9:7:3" */
export function getFormattedDate(moment: Moment): string {
  return writtenAs('ddd, D-MMM-YYYY H:m:s')(moment).replace('Jul', 'July').replace('Thu', 'Thurs')
}
