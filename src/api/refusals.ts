interface ServerError {
  code?: number
  data?: { shutOut?: boolean }
}

/** Nothing was wrong with the call, but nobody is signed in any longer, or a stopped term keeps this person out. */
export function isSessionRefused(error: unknown): boolean {
  const { code, data } = (error ?? {}) as ServerError
  return code === 401 || data?.shutOut === true
}

/** The server has understood the call and will never take it, however often it is sent. */
export function isRefusedForGood(error: unknown): boolean {
  const { code = 0 } = (error ?? {}) as ServerError
  return [400, 403, 409, 413, 422].includes(code) && !isSessionRefused(error)
}

/** What the server has sent is of no use to the program. */
export class Unusable extends Error {}

/**
 * Every other try would end the same: the server refuses or lacks what was asked for, or the program cannot work with what
 * it has sent. A line that is down, a busy server and code that does not come are for now only.
 */
export function isForGood(error: unknown): boolean {
  return error instanceof Unusable || error instanceof TypeError || errorCode(error) === 404 || isRefusedForGood(error)
}

/** The number with which the server has answered a failure; undefined where it has not answered. */
export const errorCode = (error: unknown) => (error as ServerError | undefined)?.code

/** A write whose answer got lost with the line. Its message stands in place of what did not happen: that may not be so. */
export class Unanswered extends Error {
  override message = 'The line broke. Please look whether it was done before you do it again.'
}
