import { type Caller, findCaller, type Session } from '../caller'
import type { Store } from '../site-server'

const KNOWN_FOR = 30_000

const underWay = new WeakMap<Session, Promise<Caller | undefined>>()
const latest = new WeakMap<Session, { caller: Caller | undefined; at: number }>()

/** A screen sends its calls all at once: they share one look-up. */
export function lookUpCaller({ database, settings }: Store, session: Session): Promise<Caller | undefined> {
  const lookUp =
    underWay.get(session) ??
    findCaller(database, session, settings.hosted)
      .then((caller) => {
        latest.set(session, { caller, at: performance.now() })
        return caller
      })
      .finally(() => underWay.delete(session))
  underWay.set(session, lookUp)
  return lookUp
}

/** Who was let in during the last half minute. Good enough only for telling who is online, which costs less than a look-up. */
export function knownCaller(session: Session): Caller | undefined {
  const { caller, at = 0 } = latest.get(session) ?? {}
  return performance.now() - at < KNOWN_FOR && !caller?.shutOut ? caller : undefined
}
