/**
 * Milliseconds in which whoever waits is told nothing yet. Poor lines are away for ten seconds, and take some more for a new
 * connection.
 */
export const LINE_PATIENCE = 20_000

/** The promise's answer, or a failure when it takes longer than so many milliseconds. */
export function within<Answer>(milliseconds: number, promise: Promise<Answer>): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout>
  const late = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error('The server does not answer')), milliseconds)
  })
  return Promise.race([promise, late]).finally(() => clearTimeout(timer))
}
