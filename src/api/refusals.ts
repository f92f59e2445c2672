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

/** The number with which the server has answered a failure; undefined where it has not answered. */
export const errorCode = (error: unknown) => (error as ServerError | undefined)?.code
