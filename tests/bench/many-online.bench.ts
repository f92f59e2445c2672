/*
 * Measures what it costs the server when all people of 150 schools are connected and one dashboard
 * in each school asks who is online. The worker's year of records is replaced by one with copies
 * of the school. Meanwhile people keep leaving, so the answers keep changing while they are
 * measured.
 */
import { greenValley } from '../../server/demo/green-valley'
import { signedInCalls } from '../e2e/site-calls'
import { costOfDashboards } from './open-dashboards'
import { found } from './results'
import type { Person } from './year/class'
import { addCopies } from './year/many-schools'
import { expect, filledBy, test as base } from './year/year'

const SCHOOLS = 150

const test = base.extend({
  year: [filledBy((database) => addCopies(database, SCHOOLS)), { scope: 'worker', timeout: 300_000 }],
})
test.use({ serverSettings: { SITE_ROLE: 'hosted' } })

test(`Everybody of ${SCHOOLS} schools is online, and a dashboard of each asks who`, async ({
  server,
  serverProcess,
}) => {
  test.setTimeout(15 * 60_000)
  const people: Person[] = []
  // School by school, so that only the people of one school sign in at the same time.
  for (let school = 1; school <= SCHOOLS; school++) {
    const names = greenValley.people.map(({ account }) => `${account}@school${school}`)
    people.push(...(await Promise.all(names.map((name) => signedInCalls(server, name)))))
  }
  // `people` holds the schools in blocks of equal length, and `Promise.all` keeps the order within
  // each. The places divisible by that length are therefore the first person of each school.
  const teachers = people.filter((_, place) => place % greenValley.people.length === 0)
  const others = people.filter((one) => !teachers.includes(one))
  // Twice a second somebody without a dashboard leaves; when nobody is left, `?.` makes the rest
  // of the ticks do nothing.
  const leaving = setInterval(() => others.pop()?.close(), 500)
  const { percent, wait } = await costOfDashboards(serverProcess.pid(), [], teachers)
  clearInterval(leaving)
  found(
    `${percent.toFixed(1)} % of one core (aim: 40) for ${people.length} people; an answer takes ${wait.toFixed(0)} ms`,
  )
  expect(percent).toBeLessThan(40)
  for (const { close } of people) close()
})
