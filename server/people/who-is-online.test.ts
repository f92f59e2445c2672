import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer, type TestClient } from '../../tests/server/test-server'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => void (server = await startTestServer()))
afterAll(() => server.close())

const ask = (client: TestClient, query: object) => client.service('who-is-online').find({ query })

test('only who has come or gone travels, and to a learner only trainers', async () => {
  const trainer = await server.signIn('trainer1@green')
  const learner = await server.signIn('learner1@green')
  const seen = await ask(trainer, { known: '', onlyChanges: true })
  expect(seen).toEqual({ stamp: expect.any(String), people: [expect.anything(), expect.anything()] })
  const seenByLearner = await ask(learner, { known: '', onlyChanges: true })

  const next = await server.signIn('learner2@green')
  const newcomer = expect.objectContaining({ uid: next.session.user.uid })
  const news = () => ask(trainer, { known: seen.stamp, onlyChanges: true })
  await expect.poll(news).toEqual({ stamp: expect.any(String), people: [newcomer], gone: [] })
  expect(await ask(learner, { known: seenByLearner.stamp, onlyChanges: true })).toEqual({ stamp: seenByLearner.stamp })
  // As pages ask that were open before an update, and as one does that comes from another process.
  for (const query of [{ known: seen.stamp }, { known: 'elsewhere 1', onlyChanges: true }]) {
    expect(await ask(trainer, query)).toEqual({ stamp: expect.any(String), people: [...seen.people, newcomer] })
  }

  const { stamp } = await news()
  next.close()
  await expect
    .poll(() => ask(trainer, { known: stamp, onlyChanges: true }))
    .toEqual({ stamp: expect.any(String), people: [], gone: [next.session.user.uid] })
})
