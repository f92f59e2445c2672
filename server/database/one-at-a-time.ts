import { setTimeout } from 'node:timers/promises'
import type { Database } from './connection'

const LOOK_AGAIN_AFTER = 1_000

/** Does what only one process may do at a time. Whoever waits for another keeps no connection meanwhile. */
export async function oneAtATime<Result>(
  { unlessRunning }: Database,
  name: string,
  work: () => Promise<Result>,
): Promise<Result> {
  for (;;) {
    const done = await unlessRunning(name, async () => ({ result: await work() }))
    if (done) return done.result
    await setTimeout(LOOK_AGAIN_AFTER)
  }
}
