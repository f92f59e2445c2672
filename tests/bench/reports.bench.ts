/*
 * Times every report against a server with a year of records, first alone and then as a load
 * beside a class that submits. The incharge and a teacher ask for each report once, one after the
 * other, so that no question waits for another.
 */
import { signedInCalls } from '../e2e/site-calls'
import { found } from './results'
import { aloneAndBeside, timed } from './timing'
import { signInClass } from './year/class'
import { ask, everyReport } from './year/reports'
import { expect, test } from './year/year'

test('Behind a year of records, every report', async ({ server }) => {
  test.setTimeout(180_000)
  const [incharge, teacher] = [await signedInCalls(server, 'incharge'), await signedInCalls(server, 'teacher1')]
  const reports = await everyReport(incharge, teacher)
  const times: { service: string; ms: number }[] = []
  for (const reader of [incharge, teacher]) {
    for (const report of reports) times.push({ service: report[0], ms: await timed(() => ask(reader, report)) })
  }
  const slowest = times.reduce((one, other) => (other.ms > one.ms ? other : one))
  found(`the slowest first answer in ${slowest.ms.toFixed(0)} ms, ${slowest.service} (aim: 1000)`)
  expect(slowest.ms).toBeLessThan(1000)

  // The class signs in only now, so that its connections do not weigh on the first answers timed
  // above.
  const { pupils, submitAll } = await signInClass(server)
  const { alone, beside } = await aloneAndBeside(async () => {
    for (const report of reports) await ask(incharge, report)
  }, submitAll)
  found(`60 Submits in ${alone.toFixed(0)} ms alone, ${beside.toFixed(0)} ms beside them (aim: twice)`)
  expect(beside).toBeLessThan(2 * alone)
  for (const { close } of [incharge, teacher, ...pupils]) close()
})
