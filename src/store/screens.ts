import { uid } from 'quasar'
import type {
  RouteComponent,
  RouteLocationNormalized,
  RouteLocationRaw,
  Router,
  RouteRecordSingleView,
} from 'vue-router'
import type { ScreenParameters } from './screen-parameters'

/**
 * Records and lists that one screen hands to the next. They stay in memory beside the history entry: going back finds
 * them again until the session ends, a reload of the page does not, and each screen that needs them has a way out
 * without.
 */
const handedOver = new Map<string, HandedOver>()
interface HandedOver {
  name: string
  parameters: unknown
  needs?: () => Promise<unknown>
}
interface EntryState {
  screenKey?: string | null
  /** Of a screen for which the page was loaded anew. */
  handedOver?: string | null
}
/** Of the screen that is being opened. */
let newestKey: string | undefined
let router: Router
let tellWhy: () => void

export function connectScreens(appRouter: Router, onParametersGone: () => void): void {
  router = appRouter
  tellWhy = onParametersGone
  // A screen that takes the place of another inherits its history entry, and must not find the other's parameters.
  let keyBefore: EntryState['screenKey']
  receiveFromPageBefore()
  router.afterEach((to, from, failure) => {
    newestKey = undefined
    if (failure) return
    const { screenKey } = (history.state ?? {}) as EntryState
    const isInherited = screenKey && screenKey === keyBefore && to.name !== from.name
    // A key that is merely left out comes back: the router has its own copy of the entry.
    if (isInherited) history.replaceState({ ...history.state, screenKey: null }, '')
    keyBefore = screenKey
  })
}

/** What the opener hands over to the screen that is being opened. */
function openingOf(name: unknown): HandedOver | undefined {
  const given = handedOver.get(newestKey ?? '')
  return given?.name === name ? given : undefined
}

/** Fetches what the opener wants to be there before the screen opens, besides the screen's own code. */
export const fetchNeedsOf = (name: unknown) => openingOf(name)?.needs?.()

/** Opens a screen in a page that is loaded anew, because this one is outdated. Never ends: nothing goes on in this page. */
export function openInNewPage({ name, fullPath }: RouteLocationNormalized): Promise<never> {
  router.options.history.push(fullPath, { screenKey: newestKey, handedOver: JSON.stringify(openingOf(name)) })
  location.reload()
  return new Promise(() => {})
}

function receiveFromPageBefore(): void {
  const state = history.state as EntryState | null
  if (!state?.screenKey || !state.handedOver) return
  handedOver.set(state.screenKey, JSON.parse(state.handedOver) as HandedOver)
  history.replaceState({ ...state, handedOver: null }, '')
}

/** Whoever comes to this device next, or goes on with the browser's buttons, finds nothing of the session. */
export const forgetHandedOver = () => handedOver.clear()

/** The route of a screen that is fetched when it is first opened. Its name is its path, unless it has another. */
export function screen(
  title: string,
  path: string,
  component: () => Promise<RouteComponent>,
  name = path.slice(1),
): RouteRecordSingleView {
  return { path, name, meta: { title }, component }
}

type Opening<Name extends keyof ScreenParameters> = {
  /** Take the place of the current history entry. */
  replace?: boolean
  /** Has to succeed before the screen opens. */
  needs?: () => Promise<unknown>
} & (undefined extends ScreenParameters[Name] ? { with?: ScreenParameters[Name] } : { with: ScreenParameters[Name] })

export function screenAddress<Name extends keyof ScreenParameters>(
  name: Name,
  parameters: ScreenParameters[Name],
  needs?: () => Promise<unknown>,
): RouteLocationRaw {
  const screenKey = uid()
  handedOver.set(screenKey, { name, parameters, needs })
  newestKey = screenKey
  return { name, state: { screenKey } }
}

export async function openScreen<Name extends keyof ScreenParameters>(
  name: Name,
  ...[opening]: undefined extends ScreenParameters[Name] ? [Opening<Name>?] : [Opening<Name>]
): Promise<void> {
  const address = screenAddress(name, opening?.with as ScreenParameters[Name], opening?.needs)
  await (opening?.replace ? router.replace(address) : router.push(address))
}

/** What the opener of the current screen handed over; undefined after a reload. Read it while the screen is set up. */
export function screenParameters<Name extends keyof ScreenParameters>(name: Name): ScreenParameters[Name] | undefined {
  const given = handedOver.get((history.state as EntryState | null)?.screenKey ?? '')
  return given?.name === name ? (given.parameters as ScreenParameters[Name]) : undefined
}

/**
 * For a screen that cannot do without them: when they are gone it shows nothing, and the screen at this path takes its
 * place.
 */
export function screenParametersOr<Name extends keyof ScreenParameters>(name: Name, wayOut: string) {
  const parameters = screenParameters(name)
  if (!parameters) goBackTo(wayOut)
  return parameters
}

/** Leaves a screen that does not know what it should show, and says so. */
export function goBackTo(path: string): void {
  tellWhy()
  void router.replace(path)
}

/** For a screen that does not begin anew when the browser's buttons lead back to it. */
export function takeScreenParameters<Name extends keyof ScreenParameters>(name: Name) {
  const parameters = screenParameters(name)
  handedOver.delete((history.state as EntryState).screenKey ?? '')
  return parameters
}
