import { readdirSync } from 'node:fs'
import { signedInCalls } from '../e2e/site-calls'
import { found } from './results'
import { aloneAndBeside, percentile, timed } from './timing'
import { type Person, signInClass } from './year/class'
import { expect, test } from './year/year'

test('Filling a year of records', ({ year }) => {
  found(`${year.seconds.toFixed(0)} s (aim: 60)`)
  expect(year.seconds).toBeLessThan(60)
})

test('Behind a year of records, 60 learners press Submit at once', async ({ server }) => {
  test.setTimeout(180_000)
  const incharge = await signedInCalls(server, 'incharge')
  const { pupils, attempt, submitAll } = await signInClass(server)
  const figures = await schoolWideFigures(incharge)

  const sound = `${server}/media/audio/${readdirSync('server/demo/media/audio').find((file) => file.endsWith('.mp3'))}`
  async function hearSounds() {
    const times = []
    while (times.length < 10) times.push(await timed(async () => (await fetch(sound)).arrayBuffer()))
    return percentile(50, times)
  }

  const askAll = () => Promise.all(figures.map((ask) => ask()))
  const allFigures = await timed(askAll)

  const submits = await aloneAndBeside(askAll, submitAll)
  const sounds = await aloneAndBeside(askAll, hearSounds)
  found(
    `${submits.alone.toFixed(0)} ms alone, ${submits.beside.toFixed(0)} ms beside the school's figures (aim: twice)`,
  )
  found(`a sound file in ${sounds.alone.toFixed(1)} ms alone, ${sounds.beside.toFixed(1)} ms beside them`)
  found(`all ${figures.length} figures in ${allFigures.toFixed(0)} ms`)
  expect(submits.beside).toBeLessThan(2 * submits.alone)
  expect(sounds.beside).toBeLessThan(2 * sounds.alone + 2)

  // A device that heard no answer sends its record again.
  const logs = pupils.map(attempt)
  const sendAll = () => Promise.all(pupils.map(({ call }, place) => call('create', 'user-logs', logs[place])))
  expect(await sendAll()).toEqual(await sendAll())
  for (const { close } of [incharge, ...pupils]) close()
})

/** Every count and sum over the whole school that a dashboard shows. */
async function schoolWideFigures({ call }: Person) {
  const role = (await call('find', 'roles', { title: 'learner' })).data[0]?.uid
  const attempts = { verb: 'attemptAssignment', $limit: 0 }
  const queries: [service: string, query: object][] = [
    ['user-roles', { role_id: role, $limit: 0 }],
    ['assignment', { $limit: 0 }],
    ['assignment', { expiries: { $gte: new Date().toISOString() }, $limit: 0 }],
    ...['pending', 'complete'].flatMap((isEvaluated): [string, object][] => [
      ['user-logs', { ...attempts, outcome: { isEvaluated }, $group: ['context', 'actor', 'target'] }],
      ['user-logs', { ...attempts, outcome: { isEvaluated }, $group: ['context', 'actor'] }],
    ]),
    ['user-logs', { type: 'sum_of_duration', duration: 'all' }],
    ['user-logs', { type: 'sum_of_learner_duration', duration: 'all' }],
    ['reports-all', { type: 'hodeActivityReport', role: null }],
    ['reports-all', { type: 'assetDuration', role }],
    ['reports-all', { type: 'loginCount', role }],
  ]
  return queries.map(
    ([service, query]) =>
      () =>
        call('find', service, query),
  )
}
