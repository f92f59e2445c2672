import { Notify, type QNotifyCreateOptions } from 'quasar'
import { isSessionRefused, Unanswered } from '@/api/refusals'
import { refusedSession } from '@/store/refused-session'

const COLOURS = { plain: 'dark', success: 'positive', info: 'info', warning: 'warning', negative: 'negative' }

/** A short notice, in the centre of the screen unless it is told otherwise. */
export function notify(
  message: string,
  kind: keyof typeof COLOURS = 'plain',
  more: Pick<QNotifyCreateOptions, 'caption' | 'icon' | 'timeout' | 'position'> = {},
): void {
  Notify.create({ message, position: 'center', timeout: 3000, color: COLOURS[kind], ...more })
}

/** Tells what did not happen, in the user's words ("Could not save the assignment"). The cause goes to the console. */
export function notifyFailure(error: unknown, whatDidNotHappen: string): void {
  console.error(whatDidNotHappen, error)
  if (leadsToLogin(error)) return
  notify(headlineOf(error, whatDidNotHappen), 'negative', { timeout: 5000, caption: reasonOf(error) })
}

/** What did not happen; where it may have happened all the same, just that. */
export const headlineOf = (error: unknown, whatDidNotHappen: string) =>
  error instanceof Unanswered ? error.message : whatDidNotHappen

/** The login screen is about to give the true reason. */
export const leadsToLogin = (error: unknown) => Boolean(refusedSession.value) && isSessionRefused(error)

/** The server's own words when it has refused something or lacks something; a fault of the line or its own has none. */
export function reasonOf(error: unknown): string | undefined {
  const { code, message } = (error ?? {}) as { code?: number; message?: string }
  return code && code >= 400 && code !== 500 ? message : undefined
}
