/*
 * Registers the services on the Feathers application, giving each the path by which clients call
 * it. The greater part are built from the site object, from which they take what they need, such
 * as the database and the settings. The last four answer with a plain text from the settings and
 * touch no table.
 */
import type { Application } from '@feathersjs/feathers'
import { tables } from '../database/tables'
import { getSvgContent } from '../files/get-svg-content'
import { loadAudioForWaves } from '../files/load-audio-for-waves'
import { removeUploadedFile } from '../files/remove-uploaded-file'
import { uploads } from '../files/uploads'
import type { SiteServer } from '../site-server'
import { assignment } from './assignment'
import { authentication } from './authentication'
import { defs } from './defs'
import { filesRead } from './files-read'
import { getAssignmentByStatus } from './get-assignment-by-status'
import { getWords } from './get-words'
import { loadProductJson } from './load-product-json'
import { media } from './media'
import { recordService } from './record-service'
import { permissions, roles } from './roles'
import { tasks } from './tasks'
import { thirdPartyUserDetails } from './third-party-user-details'
import { userLogs } from './user-logs'
import { userProfile } from './user-profile'
import { users } from './users'
import { whoIsOnline } from './who-is-online'

/** Every service has its line in the table of access/access.ts too: without one, nobody may call it. */
export function addServices(app: Application, site: SiteServer): void {
  const { settings } = site

  // The record service is used here with the table alone and no hooks, so assets, like user-roles
  // further down, have no rules beyond those that recordService itself applies.
  app.use('assets', recordService(site, tables.assets))
  app.use('assignment', assignment(site))
  app.use('authentication', authentication(site))
  app.use('defs', defs(site))
  app.use('files-read', filesRead(site))
  app.use('get-assignment-by-status', getAssignmentByStatus(site))
  app.use('get-svg-content', getSvgContent(site))
  app.use('get-words', getWords(site))
  app.use('load-audio-for-waves', loadAudioForWaves(site))
  app.use('load-product-json', loadProductJson(site))
  app.use('media', media(site))
  app.use('permissions', permissions(site))
  app.use('remove-uploaded-file', removeUploadedFile(site))
  app.use('roles', roles(site))
  app.use('tasks', tasks(site))
  app.use('third-party-user-details', thirdPartyUserDetails(site))
  app.use('uploads', uploads(site))
  app.use('user-logs', userLogs(site))
  app.use('user-profile', userProfile(site))
  app.use('user-roles', recordService(site, tables.user_roles))
  app.use('users', users(site))
  app.use('who-is-online', whoIsOnline(site))

  // The texts are read here once, while the services are being added. A setting that changes
  // afterwards does not show in these answers until addServices runs again.
  app.use('android-playstore-version', answers(settings.phoneAppVersion))
  app.use('get-media-end-point', answers(settings.mediaEndPoint))
  app.use('get-server-role', answers(settings.hosted ? 'WEB_HOST' : 'LOCAL'))
  app.use('get-server-type', answers(settings.serverType))
}

/**
 * Feathers offers just the methods that an object has, so these paths can be read with find and
 * nothing else. The answer is the bare text, not a list or a page of records, and the query is
 * ignored.
 */
const answers = (text: string) => ({ find: async () => text })
