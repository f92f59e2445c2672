/*
 * Collects the body of a request up to a limit and parses it, answering BadRequest where either
 * fails.
 */
import { BadRequest } from '@feathersjs/errors'
import { TOO_LARGE } from '@records/largest-message'
import type { Context } from 'koa'

/** The JSON of a plain request. */
export async function readBody({ req }: Context, mostBytes: number) {
  const pieces: Buffer[] = []
  let bytes = 0
  for await (const piece of req) {
    if ((bytes += piece.length) > mostBytes) throw new BadRequest(`${TOO_LARGE}.`)
    pieces.push(piece)
  }
  // Joined before decoding, as a character may be split between two pieces. An empty body fails
  // here too.
  try {
    return JSON.parse(Buffer.concat(pieces).toString())
  } catch {
    throw new BadRequest('This is no JSON.')
  }
}
