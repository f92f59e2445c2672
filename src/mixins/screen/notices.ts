import { Notify, type QNotifyCreateOptions } from 'quasar'
import { watch } from 'vue'
import { isSessionRefused, Unanswered } from '@/api/refusals'
import { sentSoFar } from '@/api/sent-so-far'
import { refusedSession } from '@/store/refused-session'
import { goingOnBehind } from './loader'

const COLOURS = { plain: 'dark', success: 'positive', info: 'info', warning: 'warning', negative: 'negative' }

/** A short notice, in the centre of the screen unless it is told otherwise. */
export function notify(
  message: string,
  kind: keyof typeof COLOURS = 'plain',
  more: Pick<QNotifyCreateOptions, 'caption' | 'icon' | 'timeout' | 'position'> = {},
): void {
  Notify.create({ message, position: 'center', timeout: 3000, color: COLOURS[kind], ...more })
}

/** For what goes on behind the screens: says how far it is until it has ended, and lets presses through. */
export function notifyWhile(work: Promise<unknown>): void {
  const words = () => ({ message: `Still under way${sentSoFar.value && `: ${sentSoFar.value}`}` })
  const caption = 'Please keep this page open.'
  const shown = { caption, position: 'top', color: COLOURS.plain, classes: 'no-pointer-events' } as const
  const change = Notify.create({ ...words(), ...shown, group: false, spinner: true, timeout: 0 })
  const stop = watch(words, change)
  goingOnBehind.value++
  const end = () => {
    goingOnBehind.value--
    stop()
    change()
  }
  work.then(end, end)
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
