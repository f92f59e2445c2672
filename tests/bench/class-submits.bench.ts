/*
 * Measures whether a class can submit its work while the school-wide figures are being computed.
 * The figures are the load; submitting and fetching a sound file are each timed alone and beside
 * it. The last step sends one set of records twice and expects equal answers.
 */
import { readdirSync } from 'node:fs'
import { signedInCalls } from '../e2e/site-calls'
import { found } from './results'
import { aloneAndBeside, percentile, timed } from './timing'
import { signInClass } from './year/class'
import { ask, schoolWideFigures } from './year/reports'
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

  // The folder is read from the working directory, so the bench has to run from the root of the
  // project.
  const sound = `${server}/media/audio/${readdirSync('server/demo/media/audio').find((file) => file.endsWith('.mp3'))}`
  async function hearSounds() {
    const times = []
    // One fetch after the other, each read to its end, so that the whole transfer is timed; the
    // median keeps a single slow one from deciding.
    while (times.length < 10) times.push(await timed(async () => (await fetch(sound)).arrayBuffer()))
    return percentile(50, times)
  }

  const askAll = () => Promise.all(figures.map((figure) => ask(incharge, figure)))
  const allFigures = await timed(askAll)

  const submits = await aloneAndBeside(askAll, submitAll)
  const sounds = await aloneAndBeside(askAll, hearSounds)
  found(
    `${submits.alone.toFixed(0)} ms alone, ${submits.beside.toFixed(0)} ms beside the school's figures (aim: twice)`,
  )
  found(`a sound file in ${sounds.alone.toFixed(1)} ms alone, ${sounds.beside.toFixed(1)} ms beside them`)
  found(`all ${figures.length} figures in ${allFigures.toFixed(0)} ms`)
  expect(submits.beside).toBeLessThan(2 * submits.alone)
  // The extra 2 ms keep very short times from failing on noise: 1 ms alone allows anything below 4
  // ms beside the figures.
  expect(sounds.beside).toBeLessThan(2 * sounds.alone + 2)

  // A device that heard no answer sends its record again.
  const logs = pupils.map(attempt)
  // The records were made once, above, so both rounds send the same ones; building them here would
  // make the comparison meaningless.
  const sendAll = () => Promise.all(pupils.map(({ call }, place) => call('create', 'user-logs', logs[place])))
  expect(await sendAll()).toEqual(await sendAll())
  for (const { close } of [incharge, ...pupils]) close()
})
