import { io } from 'socket.io-client'

type Answer = Record<string, never> & { data: Record<string, never>[] }

/** Calls the site server as somebody of the demo school, or under a full user name, past the application. */
export async function signedInCalls(server: string, name: string, password = 'green-1234') {
  const socket = io(server)
  const call = (method: string, service: string, ...rest: unknown[]) =>
    new Promise<Answer>((resolve, reject) => {
      socket.emit(method, service, ...rest, (error: Error | null, answer: Answer) =>
        error ? reject(new Error(`${method} ${service}: ${error.message}`)) : resolve(answer),
      )
    })
  const username = name.includes('@') ? name : `${name}@green`
  const { accessToken, user } = await call('create', 'authentication', { strategy: 'local', username, password })
  const { uid } = user as unknown as { uid: string }
  return { call, uid, accessToken: String(accessToken), close: () => socket.close() }
}
