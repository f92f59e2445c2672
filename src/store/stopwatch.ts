/** By how much the device's date and the server's time are ahead of the browser's ticks. */
let ahead: { date: number; server: number } | undefined
let slept = 0
/** The same of the server's time at its quickest word: that may come late, never early. */
let serverAhead: number | undefined

/**
 * Milliseconds since the page was opened: whatever lasts is measured by it, never by the device's date, which somebody
 * or a time service may set at any moment. It neither stops nor runs backwards. The browser's ticks do stop while some
 * devices sleep; that time is added as soon as the server can be heard again.
 */
export const elapsedTime = (): number => Math.floor(performance.now() + slept)

/** The server says its time on each connection, and every few seconds from then on. */
export function hearServerTime(time: number): void {
  const ticks = performance.now()
  const now = { date: Date.now() - ticks, server: time - ticks }
  // Either clock may be set to another hour, and then moves alone. A sleep has moved both.
  if (ahead) slept += Math.max(0, Math.min(now.date - ahead.date, now.server - ahead.server))
  ahead = now
  serverAhead = Math.max(serverAhead ?? now.server, now.server)
}

/** What time it is on the server, once it has been heard; the device's date says nothing reliable of it. */
export const serverTime = (): Date | undefined =>
  serverAhead === undefined ? undefined : new Date(serverAhead + performance.now())
