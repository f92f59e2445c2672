import { fileURLToPath } from 'node:url'

const folder = (name: string) => fileURLToPath(new URL(name, import.meta.url))

/** The same short paths as in tsconfig.json, for the builds and the tests. */
export const alias = { '@records': folder('./records'), '@': folder('./src') }
