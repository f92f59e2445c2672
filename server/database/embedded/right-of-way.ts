import { setTimeout } from 'node:timers/promises'

/** After this a report takes its turn, however busy the school is. */
const REPORT_PATIENCE = 2_000
/** The statements of one call follow each other within this. */
const PAUSE_IN_A_CALL = 2

/** Where one statement runs at a time, reports take turns in the pauses of everything else. */
export function rightOfWay() {
  let waiting = 0
  let lastReport: Promise<unknown> = Promise.resolve()

  async function pause(until: number): Promise<void> {
    do await setTimeout(PAUSE_IN_A_CALL)
    while (waiting && Date.now() < until)
  }

  return {
    async first<Result>(work: () => Promise<Result>): Promise<Result> {
      waiting++
      try {
        return await work()
      } finally {
        waiting--
      }
    },

    afterOthers<Result>(work: () => Promise<Result>): Promise<Result> {
      const until = Date.now() + REPORT_PATIENCE
      const result = lastReport.then(() => pause(until)).then(work)
      lastReport = result.catch(() => undefined)
      return result
    },
  }
}
