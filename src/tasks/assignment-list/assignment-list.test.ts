/*
 * Runs the list against a mocked service, once for a learner and once for another role. It checks
 * which actions ask the server, which work on what is loaded already, and which rows and pages
 * come out.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { notify } from '@/mixins/screen/notices'
import { useAssignmentList } from './assignment-list'

/**
 * Vitest moves `vi.mock` above the imports; `vi.hoisted` takes this function along, so that the
 * factory can refer to it.
 */
const find = vi.hoisted(() => vi.fn())
vi.mock('@/api/server-client', () => ({ app: { service: () => ({ find }) } }))
// Without `isMobileApp` a page has 10 rows.
vi.mock('@/api/platform', () => ({ platform: {} }))
vi.mock('@/mixins/screen/notices', () => ({ notify: vi.fn(), notifyFailure: vi.fn() }))

/**
 * The start days fall while the creation dates rise, so a learner's sort by the wrong one would
 * leave 'Week 2' before 'Week 1'.
 */
const rows = (count: number) =>
  Array.from({ length: count }, (_, place) => ({
    title: `Week ${count - place}`,
    commences: new Date(2026, 2, count - place).toISOString(),
    createdAt: new Date(2026, 1, place).toISOString(),
  }))
const opened = async (isLearner: boolean) => {
  const list = useAssignmentList(isLearner)
  await vi.waitFor(() => expect(list.assiTemp).toBeDefined())
  return { list, titles: () => list.assiTemp?.map(({ title }) => title) }
}
beforeEach(() => find.mockReset())

test('a learner turns pages, searches and sorts in the tab without the server', async () => {
  find.mockResolvedValue({ total: 12, data: rows(12) })
  const { list, titles } = await opened(true)
  expect([list.totalAssignment, list.pages.count, titles()?.length]).toEqual([12, 2, 10])

  list.pages.page = 2
  expect(titles()).toEqual(['Week 2', 'Week 1'])
  list.sort()
  expect(titles()).toEqual(['Week 1', 'Week 2'])

  // Trimmed and in small letters this is 'week 1', which is found in the titles of weeks 12, 11,
  // 10 and 1.
  list.assignmentName = 'WEEK 1 '
  list.search()
  expect(titles()).toEqual(['Week 12', 'Week 11', 'Week 10', 'Week 1'])
  list.assignmentName = 'chess'
  list.search()
  expect(notify).toHaveBeenCalledWith('No Match Found')
  // A search without a match leaves the four rows of the one before.
  expect(titles()).toHaveLength(4)
  expect(list.totalAssignment).toBe(12)
  expect(find).toHaveBeenCalledTimes(1)
})

test('a trainer gets each page from the server, and no old rows when a search finds nothing', async () => {
  find.mockResolvedValue({ total: 23, data: rows(10) })
  const { list, titles } = await opened(false)
  list.pages.page = 3
  // Page 3 skips (3 - 1) * 10 = 20 rows. Nothing is awaited before this check, so the request has
  // to leave as soon as the page is set.
  expect(find).toHaveBeenLastCalledWith({ query: expect.objectContaining({ $skip: 20, $limit: 10 }) })

  find.mockResolvedValue({ total: 0, data: [] })
  list.assignmentName = 'chess '
  list.search()
  const query = expect.objectContaining({ $skip: 0, assignmentName: { $iLike: '%chess%' } })
  expect(find).toHaveBeenLastCalledWith({ query })
  await vi.waitFor(() => expect([list.pages.page, list.pages.count, titles()]).toEqual([1, 0, []]))
})
