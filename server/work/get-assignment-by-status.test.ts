/*
 * Checks the assignment lists against the demo school, signed in as two learners and a trainer.
 * Learners must get a whole tab at once, the trainer single pages with a total. The titles and
 * counts are those of the demo data, so a change there shows here.
 */
import type { AssignmentListItem } from '@records/work/assignment-state'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'

let server: Awaited<ReturnType<typeof startTestServer>>
/** The demo school has an assignment in every state. */
const lists: Record<string, (query: object) => Promise<{ total: number; data: AssignmentListItem[] }>> = {}

beforeAll(async () => {
  server = await startTestServer()
  for (const name of ['learner1', 'learner2', 'trainer1']) {
    const { service } = await server.signIn(`${name}@green`)
    // The newest come first unless a test sends its own `$sort`, since the query is spread last.
    lists[name] = (query) => service('get-assignment-by-status').find({ query: { $sort: { createdAt: -1 }, ...query } })
  }
})
afterAll(() => server.close())

// Of the six finished ones only the newest is named; the others need merely be there, which still
// fixes their number.
test.each([
  ['learner1', 'new', ['The rooftop garden', 'Sounds, at school and at home', 'English test']],
  ['learner1', 'pending', ['Animals and food']],
  ['learner1', 'finished', ['Two quick questions', ...Array(5).fill(expect.any(String))]],
  ['learner1', 'expired', ['What did she say?']],
  ['learner2', 'pending', []],
])('%s has the whole tab "%s", whatever the page asked for', async (name, filter_by, titles) => {
  // All three paging values would leave a short tab empty if they were obeyed.
  const answer = await lists[name]?.({ filter_by, page_no: 3, $skip: 20, $limit: 10 })
  expect(answer?.data.map(({ title }) => title)).toEqual(titles)
  expect(answer?.total).toBe(titles.length)
})

test('a row says who made the assignment, how long it is, and where the learner can go on', async () => {
  const [row] = (await lists.learner1?.({ filter_by: 'pending' }))?.data ?? []
  expect(row).toMatchObject({
    teachername: 'Kavita Nair',
    tasktype: 'assets',
    totalAssets: 3,
    assignmentperform: 'pending',
    lasttaskuid: row?.tasks.tasks[0],
    lastassetuid: 'a55e7000-0000-4000-8000-000000000101',
    sessionuidval: expect.any(String),
  })
})

test('a trainer turns the pages of the own assignments, begun or not, and searches in them', async () => {
  // Puts the total before the titles, so that one comparison covers both.
  const titles = async (query: object) => {
    const answer = await lists.trainer1?.({ $limit: 2, ...query })
    return [answer?.total, ...(answer?.data.map(({ title }) => title) ?? [])]
  }
  // The total stays 14 although the page holds 2, and the search below ignores case.
  expect(await titles({ $skip: 6 })).toEqual([14, 'Say it better', 'Speak up, write it down'])
  expect(await titles({ assignmentName: { $iLike: '%FOOD%' } })).toEqual([1, 'Animals and food'])
  expect(await titles({ assignmentName: { $iLike: '%chess%' } })).toEqual([0])
})
