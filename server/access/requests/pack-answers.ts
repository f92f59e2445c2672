import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { HookContext, NextFunction } from '@feathersjs/feathers'
import type { PackedAnswer } from '@records/packed-answer'
import type { Connection } from '../caller'

/** Characters. Less is a matter of a moment on the poorest line. */
const LARGE = 4 * 1024

/** A third quicker than the usual, and hardly larger. */
export const QUICK = { level: 4 }

/**
 * Large answers travel compressed to the pages that can read them. The socket's own compression would keep 300 KB for each
 * connection, and have every small call of a browser unpacked too.
 */
export async function packLargeAnswers(context: HookContext, next: NextFunction): Promise<void> {
  await next()
  const connection = context.params.connection as Connection | undefined
  if (!connection?.readsPacked || context.result instanceof Uint8Array) return
  const json = JSON.stringify(context.result) ?? ''
  if (json.length < LARGE) return
  context.dispatch = { gzip: await promisify(gzip)(json, QUICK) } satisfies PackedAnswer
}
