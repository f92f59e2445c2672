import { listen } from './app'
import { openDatabase } from './database/connection'
import { migrate } from './database/migrations'
import { readSettings } from './settings'

const settings = readSettings()
const database = await openDatabase(settings)
await migrate(database)
const { ports, taken } = await listen({ settings, database })

if (taken.length) console.log(`Ports used by other programs, left out: ${taken.join(', ')}.`)
console.log(`Open ${settings.certificate ? 'https' : 'http'}://localhost:${ports[0]}`)
