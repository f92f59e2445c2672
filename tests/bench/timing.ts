import { setTimeout } from 'node:timers/promises'

const ROUNDS = 9

/** The milliseconds that the work takes. */
export async function timed(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now()
  await work()
  return performance.now() - start
}

export const percentile = (percent: number, values: number[]) =>
  [...values].sort((one, other) => one - other)[Math.ceil((values.length * percent) / 100) - 1] ?? NaN

/** The median of what `work` measures alone, and while `load` runs again and again. */
export async function aloneAndBeside(load: () => Promise<unknown>, work: () => Promise<number>) {
  const oneLoad = await timed(load)
  const workAtAnyMoment = () => setTimeout(Math.random() * oneLoad).then(work)
  const alone: number[] = []
  const beside: number[] = []
  // By turns, so that a busy moment of the machine hits both.
  while (beside.length < ROUNDS) {
    alone.push(await workAtAnyMoment())
    let isDone = false
    const working = workAtAnyMoment().finally(() => (isDone = true))
    while (!isDone) await load()
    beside.push(await working)
  }
  return { alone: percentile(50, alone), beside: percentile(50, beside) }
}
