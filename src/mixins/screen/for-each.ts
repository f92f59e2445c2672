import { isForGood, isSessionRefused } from '@/api/refusals'
import { howFar } from './loader'
import { reasonOf } from './notices'

/** As many as the server works on for one page. */
const AT_ONCE = 4

export interface Left<One> {
  one: One
  error: unknown
}

/**
 * Does the same for each of many, some at a time, and tells how far it is. Whom the server refuses holds up nobody; where it
 * no longer answers, the others are left too. Answers those who are left, in their order.
 */
export async function forEachOf<One>(
  all: readonly One[],
  work: (one: One, place: number) => Promise<unknown>,
  tell: (done: number) => void = (done) => (howFar.value = `${done} of ${all.length}`),
): Promise<Left<One>[]> {
  const waiting = all.entries()
  const errors = new Map<number, unknown>()
  let done = 0
  let isOver = false

  async function takeNext(): Promise<void> {
    for (const [place, one] of waiting) {
      try {
        await work(one, place)
      } catch (error) {
        errors.set(place, error)
        isOver ||= !isForGood(error)
      }
      if (isOver) return
      tell(++done)
    }
  }
  await Promise.all(Array.from({ length: AT_ONCE }, takeNext))
  const last = [...errors.values()].at(-1)
  for (const [place] of waiting) errors.set(place, last)
  return all.flatMap((one, place) => (errors.has(place) ? { one, error: errors.get(place) } : []))
}

/** Its words are shown like those of a refusal by the server. */
class NotForAll extends Error {
  code = 409
}

/** Fails with the names of those who are left, if there are any. */
export function demandAll<One>(left: Left<One>[], nameOf: (one: One) => string): void {
  const [first] = left
  if (!first) return
  if (isSessionRefused(first.error)) throw first.error
  const names = left.map(({ one }) => nameOf(one)).join(', ')
  throw new NotForAll([`Still to do: ${names}`, reasonOf(first.error)].filter(Boolean).join('\n'))
}
