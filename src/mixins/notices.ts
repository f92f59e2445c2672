import { Notify } from 'quasar'

/** A short notice in the centre of the screen. */
export function notify(message: string): void {
  Notify.create({ message, position: 'center', timeout: 3000, color: 'dark' })
}

/** Tells what did not happen, in the user's words ("Could not save the assignment"). The cause goes to the console. */
export function notifyFailure(error: unknown, whatDidNotHappen: string): void {
  console.error(whatDidNotHappen, error)
  Notify.create({ message: whatDidNotHappen, position: 'center', timeout: 5000, color: 'negative' })
}
