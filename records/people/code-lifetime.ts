/** Milliseconds that a one-time code is good for. */
export const CODE_LIFETIME = 10 * 60_000
