/*
 * Builds the application's router and puts each navigation through three guards in the order in
 * which they are registered. The first notes the newest target and shows the loader, the second
 * gathers the facts for the rules in the guard module and carries out their decision, and the
 * third fetches the code and the needs of the screen. A redirect sends the new target through all
 * three again. `newest` is shared between them, so that a slow navigation that has been overtaken
 * neither hides the loader nor reports its failure.
 */
import {
  createRouter,
  createWebHashHistory,
  isNavigationFailure,
  NavigationFailureType,
  START_LOCATION,
  type RouteLocationNormalized,
  type RouteLocationRaw,
  type RouteRecordRaw,
} from 'vue-router'
import { getCookie, SESSION_COOKIE } from '@/api/cookies'
import { phoneBridge } from '@/api/phone-bridge'
import { platform } from '@/api/platform'
import { isHostedServer, isSchoolServerReady, serverInPage } from '@/api/server-state'
import { within } from '@/api/within'
import * as courses from '@/courses/routes'
import * as dashboards from '@/dashboards/routes'
import * as evaluation from '@/evaluation/routes'
import LayoutDefault from '@/layouts/LayoutDefault.vue'
import * as layouts from '@/layouts/routes'
import * as live from '@/live/routes'
import * as messages from '@/messages/routes'
import { EventBus } from '@/mixins/EventBus'
import { lateCode, MissingCode } from '@/mixins/screen/late-code'
import { isScreenComing } from '@/mixins/screen/loader'
import { notify, notifyFailure } from '@/mixins/screen/notices'
import { scrollToTop } from '@/mixins/screen/page-scroll'
import * as player from '@/player/routes'
import * as reports from '@/reports/routes'
import * as school from '@/school/routes'
import * as signin from '@/signin/routes'
import { connectScreens, fetchNeedsOf, openInNewPage, screenAddress } from '@/store/screens'
import { storage } from '@/store/storage'
import { isHostedRole } from '@/store/who'
import * as sync from '@/sync/routes'
import * as tasks from '@/tasks/routes'
import * as users from '@/users/routes'
import * as vocabulary from '@/vocabulary/routes'
import * as viewers from '@/viewers/routes'
import { fetchCodeAhead } from './code-ahead'
import { decide, decideWithServer, type Decision, type Navigation, type ServerState } from './guard'
import { isMeantForRole } from './screen-rights'

declare module 'vue-router' {
  interface RouteMeta {
    /** Shown under the product's name. */
    title?: string
  }
}

/**
 * How long `askServer` waits for an answer before the guard has to decide without one.
 */
const SERVER_PATIENCE = 5_000

/**
 * Framed screens are children of "/main-page", and the guard recognises them by finding that path
 * among the matched records. A screen moved out of there would no longer count as one for
 * signed-in people only.
 */
const routes: RouteRecordRaw[] = [
  {
    path: '/',
    component: LayoutDefault,
    children: [
      ...[signin, layouts, viewers, player, tasks, evaluation].flatMap(({ openRoutes }) => openRoutes),
      {
        path: '/main-page',
        redirect: '/dashboard',
        component: () => import('@/layouts/MainPage.vue'),
        children: [
          layouts,
          dashboards,
          courses,
          vocabulary,
          tasks,
          evaluation,
          reports,
          live,
          school,
          users,
          messages,
          sync,
        ].flatMap(({ framedRoutes }) => framedRoutes),
      },
    ],
  },
  ...signin.outerRoutes,
  { path: '/:unknown(.*)*', name: 'unknown', component: () => import('@/layouts/Error404.vue') },
]

/**
 * With hash history the screen's path stands after the "#", which browsers do not send to the
 * server.
 */
export const router = createRouter({
  history: createWebHashHistory(),
  routes,
  // "/taskDetail" and "/taskdetail" are two screens.
  sensitive: true,
  scrollBehavior: scrollToTop,
})
connectScreens(router, () =>
  notify('That page cannot be opened by itself. Please go on from here.', 'plain', { position: 'top' }),
)

/** Whoever goes elsewhere meanwhile, or back, no longer waits for the first. */
let newest: RouteLocationNormalized
// This has to be registered before the guards that wait, since the last of them compares its own
// target with `newest`.
router.beforeEach((to, from) => {
  newest = to
  // The first screen comes under the page's own loader.
  isScreenComing.value = from !== START_LOCATION
})
// This runs for navigations that were cancelled or stopped as well. One that has been overtaken is
// no longer `newest` and leaves the loader to its successor. A duplicated one ends before any
// guard has run, so it never became `newest` and has to be recognised by its failure.
router.afterEach((to, _from, failure) => {
  // Whoever is sent back to the screen that is open waits for nothing either.
  const isHere = isNavigationFailure(failure, NavigationFailureType.duplicated)
  if (to === newest || isHere) isScreenComing.value = false
})

router.beforeEach(async (target, from) => {
  if (target.name === 'partnerlogin' && Object.keys(target.query).length) {
    // A name without a value, as in "?a", has null in the query and becomes an empty string; a
    // repeated one, as in "?a=1&a=2", becomes "1,2".
    const link = Object.entries(target.query).map(([name, value]) => [name, String(value ?? '')])
    return withoutSecrets(screenAddress('partnerlogin', Object.fromEntries(link)))
  }
  // The catch-all route matches whatever no other route does, so the router always finds
  // something. Its name is translated back here into "not matched, no name", which the guard
  // relies on to recognise handed-over addresses.
  const to: Navigation['to'] = {
    fullPath: target.fullPath,
    path: target.path,
    name: target.name === 'unknown' ? undefined : target.name,
    matched: target.name !== 'unknown',
    framed: target.matched.some(({ path }) => path === '/main-page'),
  }
  const signedIn = Boolean(storage.get('feathers-jwt'))
  const decision = decide({
    to,
    from,
    signedIn,
    meantForRole: isMeantForRole(target.path),
    phoneApp: platform.isMobileApp,
    desktopShell: platform.isDesktopShell,
    sessionKnown: getCookie(SESSION_COOKIE) !== undefined,
    examRunning: storage.get('eexam') === 'true',
  })
  // The server is asked only if the facts at hand do not settle the matter, so most moves of
  // signed-in people need not wait for it.
  return carryOut(
    decision === 'ask the server' ? decideWithServer(to, signedIn, await askServer(from === START_LOCATION)) : decision,
  )
})

// An error thrown in a guard does not reach `afterEach`, so the loader has to be taken away here
// too.
router.onError((error) => {
  isScreenComing.value = false
  notifyFailure(error, 'Could not open the page')
})
fetchCodeAhead(router)

/** A screen is fetched when it is first opened. Where that fails, everything stays as it is. */
router.beforeEach(async (to, from) => {
  // Layouts around the screen are matched records as well, so their code is fetched along with it.
  const codeOfScreen = to.matched.map(({ components }) => components?.default)
  try {
    await Promise.all([...codeOfScreen.map((code) => isLazy(code) && lateCode(code)), fetchNeedsOf(to.name)])
    return true
  } catch (error) {
    // Whoever has gone elsewhere meanwhile stays there: the router drops this way by itself.
    if (to !== newest) return true
    // The waiting comes first because the new page ends this one, and with it whatever the
    // listeners have not yet stored.
    if (error instanceof MissingCode && error.isPageOutdated) {
      // What a learner has just done is written down.
      await EventBus.emitAndWait('before-sign-out')
      return openInNewPage(to)
    }
    notifyFailure(error, 'Could not open the page')
    // There is no screen yet to stay on.
    return from === START_LOCATION && to.fullPath
  }
})

/**
 * A component that is imported directly, such as `LayoutDefault`, is an object and needs no
 * fetching.
 */
const isLazy = (code: unknown): code is () => Promise<unknown> => typeof code === 'function'

async function askServer(isFirstScreen: boolean): Promise<ServerState | undefined> {
  // What the page brought along counts only for the first screen; later navigations ask anew. A
  // `setUpTicket` in storage also forces the question.
  const known = isFirstScreen && serverInPage()
  if (known && !storage.get('setUpTicket')) return { hosted: isHostedRole(known.role), ready: true }
  const state = async () => {
    const [hosted, isReady] = await Promise.all([isHostedServer(), isSchoolServerReady()])
    // A hosted server counts as ready whatever the second answer says, so `decideWithServer` never
    // sends its visitors to the welcome screen.
    return { hosted, ready: hosted || isReady }
  }
  try {
    // A request that fails ends like one that takes too long: the state is undefined and the
    // navigation goes on.
    return await within(SERVER_PATIENCE, state())
  } catch (error) {
    console.warn('The site server does not say what it is', error)
    return undefined
  }
}

/**
 * Turns a decision into what the router understands: true goes on, false stays, an address
 * redirects. "stay", "leave the app" and "ask about the exam" all end as false; the last two first
 * set something else going.
 */
function carryOut(decision: Decision): boolean | RouteLocationRaw {
  if (decision === 'not for this role') {
    notify('That page is not for your role.')
    return '/dashboard'
  }
  if (typeof decision === 'object') {
    return 'open' in decision ? decision.open : withoutSecrets(screenAddress('thirdPartyLogin', decision.signInWith))
  }
  if (decision === 'leave the app') phoneBridge?.exitApp()
  if (decision === 'ask about the exam') EventBus.emit('confirmationExamClose')
  return decision === 'allow'
}

/** An address with a key or a token leaves the history: this one takes its place, also on a screen that is open. */
function withoutSecrets(address: RouteLocationRaw): RouteLocationRaw {
  // Without `force` the router would drop a redirect to the address that is already open as a
  // duplicate. The address has to be an object here: a string would be spread into its single
  // characters.
  return { ...(address as object), replace: true, force: true }
}
