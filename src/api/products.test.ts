/*
 * Counts the requests behind `findCourseTree` to show when its cache answers and when the server
 * is asked again. The counts add up over the whole test.
 */
import type { SiteProduct } from '@records/school/site-config'
import { expect, test, vi } from 'vitest'
import { findCourseTree, forgetCourseTrees } from './products'

const find = vi.hoisted(() => vi.fn<() => Promise<{ course_data: string }[]>>())
vi.mock('./server-client', () => ({ app: { service: () => ({ find }) } }))

const answerOf = (...courses: string[]) => [{ course_data: JSON.stringify({ data: [{ data: courses }] }) }]
const first = { productId: 'first-steps', productVersion: '1.0' } as SiteProduct

test('a course tree travels once for each version, and again after it was forgotten', async () => {
  find.mockRejectedValueOnce(new Error('The line is down'))
  await expect(findCourseTree(first)).rejects.toThrow()
  // Neither a missing product nor a tree without courses is remembered, so with the failed call
  // these make three requests.
  find.mockResolvedValueOnce([]).mockResolvedValueOnce(answerOf()).mockResolvedValue(answerOf('First words'))
  await findCourseTree(first)
  await findCourseTree(first)
  expect(find).toHaveBeenCalledTimes(3)

  const tree = await findCourseTree(first)
  expect(await findCourseTree({ ...first })).toBe(tree)
  expect(find).toHaveBeenCalledTimes(4)
  await findCourseTree({ ...first, productVersion: '1.1' })
  expect(find).toHaveBeenCalledTimes(5)

  forgetCourseTrees()
  const late = findCourseTree(first)
  // The sixth request is still under way, so its tree lands in the map just replaced, and the next
  // call asks a seventh time.
  forgetCourseTrees()
  await late
  await findCourseTree(first)
  expect(find).toHaveBeenCalledTimes(7)
})
