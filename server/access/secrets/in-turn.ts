const AT_ONCE = 4
/** For each queue, the last work in each of its lanes. */
const queues = new Map<string, Promise<unknown>[]>()

/** Runs the work of one queue a few at a time, in the order in which it comes. */
export async function inTurn<Answer>(queue: string, work: () => Promise<Answer>): Promise<Answer> {
  const lanes = queues.get(queue) ?? []
  const answer = Promise.allSettled([lanes.length < AT_ONCE ? undefined : lanes.shift()]).then(work)
  queues.set(queue, [...lanes, answer])
  try {
    return await answer
  } finally {
    const others = queues.get(queue)?.filter((last) => last !== answer)
    if (others?.length) queues.set(queue, others)
    else queues.delete(queue)
  }
}
