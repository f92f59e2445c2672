/*
 * Passes bodies on both sides of the size limit through `refuseTooLarge`, which must either call
 * the next step or reject without calling it.
 */
import type { HookContext } from '@feathersjs/feathers'
import { LARGEST_MESSAGE, TOO_LARGE } from '@records/largest-message'
import { expect, test, vi } from 'vitest'
import { refuseTooLarge } from './message-size'

// Half the limit in letters of three bytes makes one and a half times the limit, and quotes double
// in length when JSON escapes them.
test.each<[what: string, data: object, isSent: boolean]>([
  ['as long as may be', { text: 'x'.repeat(LARGEST_MESSAGE - 2000) }, true],
  ['a little longer', { text: 'x'.repeat(LARGEST_MESSAGE) }, false],
  ['of half as many letters, with three bytes each', { text: 'अ'.repeat(LARGEST_MESSAGE / 2) }, false],
  ['of half as many signs that are written with two', { text: '"'.repeat(LARGEST_MESSAGE / 2) }, false],
])('a call that is %s is sent or refused', async (_what, data, isSent) => {
  const send = vi.fn(async () => undefined)
  const call = refuseTooLarge({ data, params: {} } as HookContext, send)
  if (isSent) await call
  else await expect(call).rejects.toMatchObject({ message: TOO_LARGE, code: 400 })
  expect(send).toHaveBeenCalledTimes(isSent ? 1 : 0)
})
