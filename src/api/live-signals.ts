import type { LiveAnswer, LiveCalls, LiveEvents } from '@records/live-session'
import type { Socket } from 'socket.io-client'
import { socket } from './server-client'

const PATIENCE = 15_000

/** What the server tells of the live class. */
export const liveEvents: Pick<Socket<LiveEvents>, 'on' | 'off'> = socket

/** Fails, like a service, with the server's `code` and reason. */
export async function signal<Name extends keyof LiveCalls>(name: Name, ...values: Parameters<LiveCalls[Name]>) {
  // Kept for the next connection, it would speak of a session that has ended with this one.
  if (!socket.connected) throw new Error('The server cannot be reached')
  const reply: LiveAnswer<ReturnType<LiveCalls[Name]>> = await socket.timeout(PATIENCE).emitWithAck(name, ...values)
  if ('refusal' in reply) throw Object.assign(new Error(reply.refusal), { code: reply.code })
  return reply.answer
}
