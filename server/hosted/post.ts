import http from 'node:http'
import https from 'node:https'
import { text } from 'node:stream/consumers'

/** After so many milliseconds without a byte either way a line counts as cut. */
const SILENCE = 60_000

// The other server hangs up after five seconds of rest, perhaps just as the next question comes.
const rested = { keepAlive: true, timeout: 3000 }
const agents = { http: new http.Agent(rested), https: new https.Agent(rested) }

/** Sends JSON, and waits for the answer while anything moves: a slow line is no silent one. */
export function post(url: URL, key: string, question: object, silence = SILENCE) {
  const body = JSON.stringify(question)
  const isSecure = url.protocol === 'https:'
  const options = {
    method: 'POST',
    agent: isSecure ? agents.https : agents.http,
    timeout: silence,
    headers: {
      Authorization: `Bearer ${key}`,
      'Content-Type': 'application/json',
      'Content-Length': Buffer.byteLength(body),
    },
  }
  return new Promise<{ status?: number; type?: string; body: string }>((resolve, reject) => {
    const request = (isSecure ? https : http).request(url, options, (answer) => {
      const { statusCode: status, headers } = answer
      text(answer).then((body) => resolve({ status, type: headers['content-type'], body }), reject)
    })
    request.on('timeout', () => request.destroy(new Error(`nothing has been heard for ${silence / 1000} seconds`)))
    request.on('error', reject)
    request.end(body)
  })
}
