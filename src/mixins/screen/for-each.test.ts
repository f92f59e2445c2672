/*
 * Drives `forEachOf` with twelve children against a pretended server that records whom it was
 * asked for and how many were under way together. One run refuses a single child, which must not
 * stop the rest; the other stops answering, which must.
 */
import { expect, test, vi } from 'vitest'
import { demandAll, forEachOf } from './for-each'
import { howFar } from './loader'

const refused = Object.assign(new Error('There is one already'), { code: 409 })
const children = Array.from({ length: 12 }, (_, place) => `Child ${place + 1}`)

/** Answers with the next turn, so that those who are asked at once are under way together. */
function server(answer: (child: string) => void) {
  const calls = { underWay: 0, most: 0, asked: [] as string[] }
  const work = async (child: string) => {
    calls.asked.push(child)
    calls.most = Math.max(calls.most, ++calls.underWay)
    // Without this wait each call would end before the next began, and `most` would stay at 1.
    await new Promise((next) => setTimeout(next))
    calls.underWay--
    answer(child)
  }
  return { calls, work }
}

test('whom the server refuses holds up nobody, and is named; it is told how far the work is', async () => {
  const { calls, work } = server((child) => {
    if (child === 'Child 3') throw refused
  })
  const left = await forEachOf(children, work)
  expect(calls).toMatchObject({ asked: children, most: 4 })
  expect(left).toEqual([{ one: 'Child 3', error: refused }])
  // The refused child counts as dealt with, hence twelve and not eleven.
  expect(howFar.value).toBe('12 of 12')
  expect(() => demandAll(left, String)).toThrow('Still to do: Child 3\nThere is one already')
})

test('where the server no longer answers, nobody waits for each of the others, and all of them are named', async () => {
  const { calls, work } = server(() => {
    if (calls.asked.length > 4) throw new Error('The server does not answer')
  })
  const tell = vi.fn()
  const left = await forEachOf(children, work, tell)
  // Four are under way at once. Should all of the first four succeed, four more are asked and
  // fail: eight at most.
  expect(calls.asked.length).toBeLessThan(9)
  expect(tell.mock.calls.length + left.length).toBe(children.length)
  expect(left.map(({ one }) => one)).toEqual(children.slice(-left.length))
})
