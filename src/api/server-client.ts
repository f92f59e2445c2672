import authentication from '@feathersjs/authentication-client'
import { defaultEventMap, feathers, type HookContext, type NextFunction } from '@feathersjs/feathers'
import socketio from '@feathersjs/socketio-client'
import { Service } from '@feathersjs/transport-commons/client'
import { io } from 'socket.io-client'
import { ref } from 'vue'
import { useSession } from '@/store/session'
import { hearServerTime } from '@/store/stopwatch'
import { localStore, storage } from '@/store/storage'
import { chooseServerAddress } from './server-address'
import { desktopShell } from './desktop-shell'
import { refuseTooLarge } from './message-size'
import { unpacked, whatIsRead } from './packed-answers'
import { errorCode, Unanswered } from './refusals'
import { isFoundLater, mayBeRepeated } from './repeats'
import type { Services } from './services'
import { settings } from './settings'
import { LINE_PATIENCE, within } from './within'

/** Synchronisation and set-up answer late. */
const CALL_TIMEOUT = 2_000_000
/** A call goes out so often: one behind which the line breaks each time may be the reason. */
const MOST_TRIES = 4
/** The server is heard every few seconds. After such a silence the device has slept, and the connection is dead. */
const LONGEST_SILENCE = 50_000
/**
 * A connection can also die without a word. While a call waits, it is looked at so often, and given up after so many
 * silent looks: behind a school's whole course, a poor line has nothing else to say for half a minute. They are counted,
 * since a device that sleeps hears nothing either, and does not look.
 */
const LOOK_EVERY = 5_000
const MOST_SILENT_LOOKS = 9
const LOOK_AGAIN_AFTER = 200

/** The desktop shell knows its server. */
const SITE_SERVER_URL =
  desktopShell?.sendSync('request-mainprocess-socket', 'get-server') || chooseServerAddress(settings, location)

export const socket = io(SITE_SERVER_URL, {
  forceNew: true,
  query: whatIsRead,
  transports: ['websocket', 'polling'],
  // Some schools' proxies let no web socket through.
  tryAllTransports: true,
  ackTimeout: CALL_TIMEOUT,
  // Both well within the patience of a call: a try that began while the line was away may never be answered.
  reconnectionDelayMax: 2_000,
  timeout: 8_000,
})
socket.on('server-time', hearServerTime)

/** The line has broken, and is not back yet. */
export const isLineAway = ref(false)
socket.on('connect', () => (isLineAway.value = false)).on('disconnect', () => (isLineAway.value = true))

/** Fails where the line stays away for longer than poor lines are. */
export async function lineIsBack(): Promise<void> {
  if (socket.connected) return
  await within(LINE_PATIENCE, new Promise<void>((connected) => socket.once('connect', connected)))
}

/** By the device's date, which goes on while it sleeps. */
let heardAt = 0
let silentLooks = 0
let callsWaiting = 0
function hear() {
  heardAt = Date.now()
  silentLooks = 0
}
socket.on('connect', hear).on('server-time', hear)
socket.io.on('ping', hear)

/** A live class ends with its teacher's connection, and rather waits until the line is back. */
const isInLiveClass = () => socket.hasListeners('peer-signal')

setInterval(() => {
  silentLooks += 1
  const isDead = silentLooks > MOST_SILENT_LOOKS && callsWaiting > 0 && !isInLiveClass()
  if (socket.connected && isDead) socket.disconnect().connect()
}, LOOK_EVERY)

/**
 * What was under way when the line broke waits for the next connection, as new calls do, and goes out again where that does
 * no harm.
 */
class SiteService extends Service {
  override async send<Answer>(method: string, ...message: unknown[]): Promise<Answer> {
    const person = useSession().auth.user?.uid
    for (let triesLeft = mayBeRepeated(this.path, method, message[0]) ? MOST_TRIES : 1; ; triesLeft--) {
      try {
        return await unpacked(await super.send<Answer>(method, ...message))
      } catch (error) {
        if (errorCode(error)) throw error
        const goesOn = triesLeft > 1 && (await isReadyFor(person))
        if (!goesOn) throw isFoundLater(this.path, method) ? new Unanswered() : error
      }
    }
  }
}

const isReadyFor = (person: string | undefined) =>
  sessionOf(person).then(
    () => true,
    () => false,
  )

export const client = feathers()
client.configure(socketio(socket))
const services = { connection: socket, method: 'emit', events: Object.values(defaultEventMap) }
client.defaultService = (name) => new SiteService({ ...services, name })
client.hooks({ around: { all: [refuseTooLarge, countWaiting, waitForSession] } })
client.configure(authentication({ storage: localStore, storageKey: 'feathers-jwt' }))
client.hooks({
  before: {
    find: [addSiteToQuery],
    get: [addSiteToQuery],
    patch: [addSiteToQuery],
    remove: [addSiteToQuery],
    create: [addSiteToBody],
  },
})

async function countWaiting({ path }: HookContext, next: NextFunction): Promise<void> {
  callsWaiting += 1
  // A film that goes on behind other screens holds up nothing there. A recorder counts what it sends itself.
  const answered = path === 'uploads' ? next() : whileAwaited(next)
  await answered.finally(() => (callsWaiting -= 1))
}

let awaited = 0

/** Counts the work among what somebody waits for, until it ends. */
export async function whileAwaited<Answer>(work: () => Promise<Answer>): Promise<Answer> {
  awaited += 1
  return work().finally(() => (awaited -= 1))
}

/** Resolves at a moment when nobody waits for the server. */
export async function whenUnused(): Promise<void> {
  while (awaited) await new Promise((end) => setTimeout(end, LOOK_AGAIN_AFTER))
}

/**
 * The session is renewed whenever the connection comes back, and calls go out after that. A dead connection would keep
 * them and send them first. Whoever has signed in meanwhile does not get the calls of the person before.
 */
async function sessionOf(person: string | undefined): Promise<void> {
  if (socket.connected && Date.now() - heardAt > LONGEST_SILENCE) socket.disconnect().connect()
  await lineIsBack()
  // Where the line has broken behind the renewal too, that begins anew. Where it is refused, so is the call, and whoever
  // watches the session sees it.
  const renewal = person ? client.reAuthenticate() : client.get('authentication')
  const signedIn = await renewal?.catch(() => undefined)
  // Another tab's sign-in renews this one's connection too, before the page is loaded anew for that person.
  const isOthers = [useSession().auth.user?.uid, signedIn?.user?.uid ?? person].some((uid) => uid !== person)
  if (person && isOthers) throw new Error('Whoever made this call has signed out')
}

async function waitForSession({ path }: HookContext, next: NextFunction): Promise<void> {
  if (path !== 'authentication') await sessionOf(useSession().auth.user?.uid)
  return next()
}

/** The school that a call is for, once somebody is signed in. */
function signedInSite(): string | undefined {
  const { auth, siteInfo } = useSession()
  if (!auth.accessToken) return undefined
  if (!siteInfo && !['', '#/'].includes(location.hash)) {
    // Signed in, and yet no school is known: only a fresh start can tell.
    location.replace(location.origin)
    return undefined
  }
  return storage.get('user_role') ? siteInfo?.siteUid : undefined
}

function addSiteToQuery(call: HookContext): void {
  const site = call.path === 'authentication' ? undefined : signedInSite()
  if (site) call.params.query = { ...call.params.query, site_uuid: site }
}

function addSiteToBody(call: HookContext): void {
  const site = ['uploads', 'authentication'].includes(call.path) ? undefined : signedInSite()
  // The entries of a list name their school themselves.
  if (site && !Array.isArray(call.data)) call.data = { ...call.data, site_uuid: site }
}

/** The one way to the site server and its files. */
export const app = {
  SITE_SERVER_URL,
  MEDIA_URL: `${SITE_SERVER_URL}/media`,
  /** While a preview page is open, course media come from its asset server. */
  PREVIEW_MEDIA_URL: '',
  BRANDING_URL: `${SITE_SERVER_URL}/branding_media`,
  service<Name extends keyof Services>(name: Name): Services[Name] {
    return client.service(name) as unknown as Services[Name]
  },
}

/** Where course media lie: on the site server, or in the content repository when the server says so. */
export function mediaBaseUrl(): string {
  return app.PREVIEW_MEDIA_URL || (useSession().endpointname === 'live' ? settings.END_POINT_URL : app.MEDIA_URL)
}

/** The same for the pictures and films of questions: a web server keeps them among its own uploads. */
export function questionMediaUrl(): string {
  const { servername, endpointname } = useSession()
  return servername === 'WEB_SERVER' && endpointname !== 'live' ? settings.WEB_UPLOADS_URL : mediaBaseUrl()
}
