/**
 * A log that has waited on a device says when it was made, so that it counts for its own day and does not pass for
 * newer than what was done since. What it says of a time that cannot be is the next one that can.
 */
export function doneAt(said: unknown, earliest: string): string | undefined {
  const time = Math.min(Math.max(Date.parse(String(said)), Date.parse(earliest)), Date.now())
  return Number.isNaN(time) ? undefined : new Date(time).toISOString()
}
