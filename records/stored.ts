import { Type, type TSchema } from '@feathersjs/typebox'

export const Nullable = <T extends TSchema>(schema: T) => Type.Union([schema, Type.Null()])

/** An instant, as ISO text in UTC. */
export const DateTime = Type.String({ format: 'date-time' })

/** A day of the calendar, `YYYY-MM-DD`, the same in every time zone. */
export const CalendarDay = Type.String({ format: 'date' })

/** What every record carries; only the server writes it. */
export const stored = { id: Type.Integer(), createdAt: DateTime, updatedAt: DateTime }

/** The same for records that belong to one school. `is_synced` is false while the school's other server lacks the change. */
export const storedPerSite = { ...stored, site_uuid: Type.String(), is_synced: Type.Boolean() }
