import type { Application } from '@feathersjs/feathers'
import type { Database } from '../database/connection'
import { tables } from '../database/tables'
import type { Settings } from '../settings'
import { recordService } from './record-service'

/** What every service can reach. */
export interface SiteServer {
  database: Database
  settings: Settings
}

export function addServices(app: Application, { database, settings }: SiteServer): void {
  app.use('assets', recordService(database, tables.assets))
  app.use('assignment', recordService(database, tables.assignment))
  app.use('defs', recordService(database, tables.defs))
  app.use('media', recordService(database, tables.media))
  app.use('permissions', recordService(database, tables.permissions))
  app.use('roles', recordService(database, tables.roles))
  app.use('tasks', recordService(database, tables.tasks))
  app.use('user-logs', recordService(database, tables.user_logs))
  app.use('user-profile', recordService(database, tables.user_profile))
  app.use('user-roles', recordService(database, tables.user_roles))

  app.use('get-server-role', { find: async () => (settings.hosted ? 'WEB_HOST' : 'LOCAL') })
  app.use('get-server-type', { find: async () => settings.serverType })
  app.use('get-media-end-point', { find: async () => settings.mediaEndPoint })
  app.use('android-playstore-version', { find: async () => settings.phoneAppVersion })
}
