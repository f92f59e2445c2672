/*
 * Puts the server's services on the Feathers application, each under the name by which clients
 * call it. A service comes from a factory that is called here with the same `site`, so `site` has
 * to be ready for use before `addServices` runs. Two names, `users` and `defs`, stand for a pair
 * of objects that `untilSignIn` joins into one service. The last four names have no module of
 * their own and answer a fixed text from the settings.
 */
import type { Application } from '@feathersjs/feathers'
import { recordService } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { untilSignIn } from '../access/until-sign-in'
import { tables } from '../database/tables'
import { getSvgContent } from '../files/get-svg-content'
import { loadAudioForWaves } from '../files/load-audio-for-waves'
import { removeUploadedFile } from '../files/remove-uploaded-file'
import { uploads } from '../files/uploads'
import { defaultSchoolSetupStudent } from '../people/default-school-setup-student'
import { getRoleOfUsersData, getUserData } from '../people/role-members'
import { permissions, roles } from '../people/roles'
import { userProfile } from '../people/user-profile'
import { users } from '../people/users'
import { verification } from '../people/verification'
import { whoIsOnline } from '../people/who-is-online'
import { assets } from '../products/assets'
import { getWords } from '../products/get-words'
import { loadProductJson } from '../products/load-product-json'
import { media } from '../products/media'
import { addProductData, loadMediaFromLive, productUpdateFromLive } from '../products/updates'
import { uploadedPackages } from '../products/uploaded-package'
import { getAssignmentFilter, learnersAssignmentList } from '../reports/assignment-lists'
import { assignmentOverview } from '../reports/assignment-overview'
import { getHeatmapData } from '../reports/get-heatmap-data'
import { getClassReport } from '../reports/getclassreport'
import { getDashboardLearnerLeaderboardData, getLeaderBoardData } from '../reports/leader-boards'
import { learnersReport } from '../reports/learners-report'
import { reportsAll } from '../reports/reports-all'
import { teacherReports, teacherwiseUsage } from '../reports/trainer-report'
import { defs } from '../school/defs'
import { schoolTerm } from '../school/school-term'
import { siteConfig } from '../school/site-config'
import { filesRead } from '../set-up/files-read'
import { addDynamicRolesPermissions, createFirstDefinition, getBrandingMedia, setUp } from '../set-up/first-run'
import { accountsBeforeSignIn } from '../sign-in/accounts-before-sign-in'
import { authentication } from '../sign-in/authentication'
import { findSchool } from '../sign-in/find-school'
import { thirdPartyUserDetails } from '../sign-in/third-party-user-details'
import { syncDatabase } from '../sync/sync-database'
import { assignment } from '../work/assignment'
import { getAssignmentByStatus } from '../work/get-assignment-by-status'
import { tasks } from '../work/tasks'
import { userLogs } from '../work/user-logs'
import { roleOfServer } from './describe-server'

/** Every service has its line in the table of access/access.ts too: without one, nobody may call it. */
export function addServices(app: Application, site: SiteServer): void {
  // The texts for the last four services are read from these settings once, during registration. A
  // setting that changes later does not change their answers until `addServices` runs again on a
  // new application.
  const { settings } = site

  // sign-in/: ways in
  app.use('authentication', authentication(site))
  app.use('third-party-user-details', thirdPartyUserDetails(site))

  // people/: accounts, profiles, roles
  app.use('default-school-setup-student', defaultSchoolSetupStudent(site))
  app.use('getRoleOfUsersData', getRoleOfUsersData(site))
  // This does more than its name tells: a patch with the `uid` of learners in its query deletes
  // them for good, as `both-sides.test.ts` does. Whoever changes who may call it should not treat
  // it as reading only.
  app.use('getUserData', getUserData(site))
  app.use('permissions', permissions(site))
  app.use('roles', roles(site))
  app.use('user-profile', userProfile(site))
  // There is no factory of its own for this name: `recordService` builds it straight from the
  // description of the table.
  app.use('user-roles', recordService(site, tables.user_roles))
  // Feathers keeps one service for a name, so the two halves have to be joined before they are
  // registered. The first half is what a caller without a session meets, for example when an
  // account is looked up by its user name or a password is set with a passcode.
  app.use('users', untilSignIn(accountsBeforeSignIn(site), users(site)))
  app.use('verification', verification(site))
  app.use('who-is-online', whoIsOnline(site))

  // school/: its settings, classes and terms
  app.use('defs', untilSignIn({ find: findSchool(site), create: createFirstDefinition(site) }, defs(site)))
  app.use('school-term', schoolTerm(site))
  app.use('site-config', siteConfig(site))

  // set-up/: from an empty server to a school
  app.use('add-dynamic-roles-permissions', addDynamicRolesPermissions(site))
  app.use('files-read', filesRead(site))
  app.use('get-branding-media', getBrandingMedia(site))
  app.use('set-up', setUp(site))

  // products/: their exercises, words and media, and newer versions
  app.use('add-product-data', addProductData(site))
  app.use('assets', assets(site))
  app.use('get-words', getWords(site))
  app.use('load-media-from-live', loadMediaFromLive(site))
  app.use('load-product-json', loadProductJson(site))
  app.use('media', media(site))
  app.use('product-update-from-live', productUpdateFromLive(site))

  // work/: tasks, assignments and what was done for them
  app.use('assignment', assignment(site))
  app.use('get-assignment-by-status', getAssignmentByStatus(site))
  app.use('tasks', tasks(site))
  app.use('user-logs', userLogs(site))

  // reports/: who did what, how well, for how long
  app.use('assignment-overview', assignmentOverview(site))
  app.use('get-assignment-filter', getAssignmentFilter(site))
  app.use('get-dashboard-learner-leaderboard-data', getDashboardLearnerLeaderboardData(site))
  app.use('get-heatmap-data', getHeatmapData(site))
  app.use('get-leader-board-data', getLeaderBoardData(site))
  app.use('getclassreport', getClassReport(site))
  app.use('learners-assignment-list', learnersAssignmentList(site))
  app.use('learners-report', learnersReport(site))
  app.use('reports-all', reportsAll(site))
  app.use('teacher-reports', teacherReports(site))
  app.use('teacherwise-usage', teacherwiseUsage(site))

  // sync/: the school's two servers
  app.use('sync-database', syncDatabase(site))

  // files/: sounds, pictures, recordings
  app.use('get-svg-content', getSvgContent(site))
  app.use('load-audio-for-waves', loadAudioForWaves(site))
  app.use('remove-uploaded-file', removeUploadedFile(site))
  // `uploadedPackages` is built from the same `site` but gets no name of its own: it is reached
  // through `uploads`.
  app.use('uploads', uploads(site, uploadedPackages(site)))

  // What this server is
  app.use('android-playstore-version', answers(settings.phoneAppVersion))
  app.use('get-media-end-point', answers(settings.mediaEndPoint))
  app.use('get-server-role', answers(roleOfServer(settings)))
  app.use('get-server-type', answers(settings.serverType))
}

/**
 * A service with nothing but `find`, so Feathers offers no other method on it. The answer is the
 * bare text, not a page with `data`. As a `const` it exists only once this module has been
 * evaluated, which is why `addServices` must not be called while the modules are still loading.
 */
const answers = (text: string) => ({ find: async () => text })
