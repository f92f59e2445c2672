/*
 * Compares a server behind five years of records with one behind a single year. `measure` runs the
 * same reports, figures and submits against each, and the test sets the results side by side,
 * prints the slowest reports and picks out those that have grown too much.
 */
import { signedInCalls } from '../e2e/site-calls'
import { startSiteServer } from '../e2e/site-server'
import { found } from './results'
import { aloneAndBeside, timed } from './timing'
import { signInClass } from './year/class'
import { ask, everyReport, schoolWideFigures } from './year/reports'
import { expect, test } from './year/year'

const ROUNDS = 5

test('Behind five years of records, and behind one', async ({ server, fiveYears }) => {
  test.setTimeout(20 * 60_000)
  found(`filled in ${fiveYears.seconds.toFixed(0)} s`)
  const site = await startSiteServer('node dist/server/main.js', fiveYears.settings)
  // One after the other, so that the two measurements do not compete for the processor.
  const [young, old] = [await measure(server), await measure(site.address)]
  await site.stop()

  // Reports are paired by their place, which needs both measurements to list them in the same
  // order. The sorting comes after the pairing and works on a new array, so it does not disturb
  // the places.
  const reports = old.reports
    .map(({ name, ms }, place) => ({ name, ms, before: young.reports[place]?.ms ?? NaN }))
    .sort((one, other) => other.ms - one.ms)
  for (const { name, ms, before } of reports.slice(0, 5)) {
    found(`${name} in ${ms.toFixed(0)} ms, and ${before.toFixed(0)} ms`)
  }
  found(`all figures in ${old.figures.toFixed(0)} ms, and ${young.figures.toFixed(0)} ms`)
  found(`60 Submits beside them in ${old.submits.toFixed(0)} ms, and ${young.submits.toFixed(0)} ms (aim: the same)`)
  // Above 300 ms a report always counts as grown. Below that it may double, or reach 150 ms: 60 ms
  // before allows 150, 100 ms before allows 200. Without a partner, `before` is NaN and only the
  // 300 ms apply.
  const grown = reports.filter(({ ms, before }) => ms > 300 || ms > Math.max(150, 2 * before))
  // The built-in database is for small schools.
  if (process.env.DATABASE_URL) expect.soft(grown).toEqual([])
  expect(old.submits).toBeLessThan(2 * young.submits)
})

async function measure(server: string) {
  const [incharge, teacher] = [await signedInCalls(server, 'incharge'), await signedInCalls(server, 'teacher1')]
  const reports: { name: string; ms: number }[] = []
  for (const report of await everyReport(incharge, teacher)) {
    for (const [role, reader] of Object.entries({ incharge, teacher })) {
      const times = []
      while (times.length < ROUNDS) times.push(await timed(() => ask(reader, report)))
      // The fastest of the rounds is the one least disturbed by other work on the machine.
      reports.push({ name: `${report[0]} for the ${role}`, ms: Math.min(...times) })
    }
  }

  const figures = await schoolWideFigures(incharge)
  const askAll = () => Promise.all(figures.map((figure) => ask(incharge, figure)))
  const { pupils, submitAll } = await signInClass(server)
  // Only the time beside the figures is kept; the two servers are compared under load.
  const { beside } = await aloneAndBeside(askAll, submitAll)
  const allFigures = await timed(askAll)
  for (const { close } of [incharge, teacher, ...pupils]) close()
  return { reports, figures: allFigures, submits: beside }
}
