import { expect, test } from '../e2e/school'
import { signedInCalls } from '../e2e/site-calls'
import { found } from './results'

const CLASS_SIZE = 60

test('The slowest of 60 learners who press Submit and Next at once', async ({ server }) => {
  const incharge = await signedInCalls(server, 'incharge')
  const roles = await incharge.call('find', 'roles', { title: 'learner' })
  const classmates = await Promise.all(
    Array.from({ length: CLASS_SIZE }, async (_, number) => {
      const name = `classmate${number}`
      await incharge.call('create', 'user-profile', {
        user_uid: roles.data[0]?.uid,
        name: { firstname: name },
        userName: `${name}@green`,
        password: 'green-1234',
      })
      return signedInCalls(server, name)
    }),
  )

  const logs = classmates.map(() => ({
    uid: crypto.randomUUID(),
    verb: 'attemptAssignment',
    target: 'one for all',
    context: { taskID: 'task', assetId: 'asset' },
    session_uid: crypto.randomUUID(),
    outcome: {
      attempts: 3,
      userAnswer: Array(3).fill({ ans: ['went', 'sat', 'caught', 'kept'], duration: 20_000, score: '0.33' }),
      actualAnswer: [['went'], ['sat'], ['caught'], ['kept']],
      genericScore: 0.33,
      isEvaluated: 'auto',
      duration: 60_000,
      assetType: { group: 'practice', value: 'FIB' },
    },
  }))
  const submitAll = () =>
    Promise.all(classmates.map(({ call }, place) => call('create', 'user-logs', logs[place] ?? {})))

  const start = performance.now()
  await submitAll()
  found(`${((performance.now() - start) / 1000).toFixed(2)} s`)

  // A device that heard no answer sends its record again.
  await submitAll()
  const { data } = await incharge.call('find', 'user-logs', { target: 'one for all' })
  expect(new Set(data.map(({ actor }) => actor)).size).toBe(CLASS_SIZE)
  expect(data).toHaveLength(CLASS_SIZE)
  for (const { close } of [incharge, ...classmates]) close()
})
