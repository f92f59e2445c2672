import { existsSync, readFileSync } from 'node:fs'
import { setTimeout } from 'node:timers/promises'
import { ONLINE_POLL } from '@records/people/online-poll'
import { test } from '@playwright/test'
import { percentile, timed } from './timing'
import type { Person } from './year/class'

/**
 * What a server has to do while the first pages of these people ask who is online: in percent of one core. And how long
 * all but one question in twenty wait, in milliseconds.
 */
export async function costOfDashboards(pid: number | undefined, learners: Person[], teachers: Person[]) {
  const stat = `/proc/${pid}/stat`
  test.skip(!existsSync(stat), "It reads the server's time on the processor as Linux tells it")

  const waits: number[] = []
  let isOver = false
  async function poll(pause: number, ask: () => Promise<unknown>) {
    await setTimeout(Math.random() * pause)
    while (!isOver) {
      waits.push(await timed(ask))
      await setTimeout(pause)
    }
  }
  function asksWhoIsOnline({ call }: Person) {
    let known: unknown = ''
    return async () => (known = (await call('find', 'who-is-online', { known, onlyChanges: true })).stamp)
  }
  const polls = [
    ...learners.map((one) => poll(ONLINE_POLL.learner, asksWhoIsOnline(one))),
    ...teachers.map((one) => poll(ONLINE_POLL.others, asksWhoIsOnline(one))),
    ...teachers.map(({ call }) => poll(ONLINE_POLL.others, () => call('get', 'who-is-online', 1, {}))),
  ]
  /** In hundredths of a second. */
  function processorTime() {
    const fields = readFileSync(stat, 'utf8').split(' ')
    return Number(fields[13]) + Number(fields[14])
  }

  // Half a minute, so that it takes in a look-up of every caller.
  await setTimeout(5_000)
  const before = processorTime()
  waits.length = 0
  await setTimeout(30_000)
  const percent = (processorTime() - before) / 30
  isOver = true
  await Promise.all(polls)
  return { percent, wait: percentile(95, waits) }
}
