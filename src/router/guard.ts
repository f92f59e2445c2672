/** What the guard knows of a navigation without asking the server. */
export interface Navigation {
  to: {
    fullPath: string
    path: string
    name?: unknown
    matched: boolean
    /** A screen within the main frame, which only signed-in people see. */
    framed?: boolean
  }
  from: { fullPath: string }
  signedIn: boolean
  meantForRole: boolean
  phoneApp: boolean
  desktopShell: boolean
  /** This browser session has passed the root layout once. */
  sessionKnown: boolean
  examRunning: boolean
}

/** What the site server says about itself; undefined when it does not answer. */
export interface ServerState {
  hosted: boolean
  /** A school's own server knows its school and has all media. */
  ready: boolean
}

export interface HandedOver {
  accessToken?: string
  username?: string
  siteUid?: string
}

export type Decision =
  | 'allow'
  | 'stay'
  | 'leave the app'
  | 'ask about the exam'
  | 'ask the server'
  | 'not for this role'
  | { open: '/' | '/dashboard' | '/welcome' }
  | { signInWith: HandedOver }

export function decide(navigation: Navigation): Decision {
  const { to, from } = navigation
  if (!navigation.signedIn) return to.framed ? { open: '/' } : 'ask the server'
  if (handedOver(to)) return 'ask the server'
  if (to.fullPath === '/') {
    if (from.fullPath === '/dashboard') return navigation.phoneApp ? 'leave the app' : 'stay'
    if (navigation.phoneApp) return { open: '/dashboard' }
  }
  if (from.fullPath === '/ex-content-page' && !to.name) return 'allow'
  if (from.fullPath === '/ex-content-page' && navigation.examRunning) return 'ask about the exam'
  if (!navigation.meantForRole) return 'not for this role'
  if (to.path === '/dashboard') return navigation.sessionKnown || navigation.desktopShell ? 'allow' : { open: '/' }
  return 'allow'
}

/** The decision once the server has answered, or has not answered in time. */
export function decideWithServer(to: Navigation['to'], signedIn: boolean, server?: ServerState): Decision {
  if (server && !server.hosted && !server.ready && !signedIn) {
    return to.path === '/welcome' ? 'allow' : { open: '/welcome' }
  }
  const session = server?.hosted ? handedOver(to) : undefined
  if (session) return { signInWith: session }
  return to.path === '/welcome' ? { open: '/' } : 'allow'
}

/**
 * Other sites send their users to the hosted server by addresses of their own: a word, the token, the user name and
 * the school. An address of the application's own routes is none.
 */
function handedOver(to: Navigation['to']): HandedOver | undefined {
  const [, , accessToken, username, siteUid] = to.fullPath.split('/')
  if (to.matched || accessToken === undefined) return undefined
  return { accessToken, username, siteUid }
}
