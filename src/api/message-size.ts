import type { HookContext, NextFunction } from '@feathersjs/feathers'
import { LARGEST_MESSAGE, TOO_LARGE } from '@records/largest-message'

/** Bytes for the names of service and method, and whatever else travels with what a call says. */
const ENVELOPE = 1024
const MOST_BYTES = LARGEST_MESSAGE - ENVELOPE

/** The server would not answer a message that is too large, but cut the line. Here it is refused in the server's place. */
export async function refuseTooLarge({ id, data, params }: HookContext, next: NextFunction): Promise<void> {
  const message = JSON.stringify([id, data, params.query])
  // No character has more than three bytes, and hardly any message has to be counted.
  if (message.length * 3 > MOST_BYTES && new Blob([message]).size > MOST_BYTES) {
    throw Object.assign(new Error(TOO_LARGE), { code: 400 })
  }
  await next()
}
