import { Screen } from 'quasar'

/** A phone has room for the title alone. */
export const headingOf = (title: string) => (Screen.xs ? title : `Assignment:\u00a0 ${title}`)

export const inFileName = (title: string) => title.replaceAll(' ', '_')
