import type { Page } from '@playwright/test'

/**
 * The page's line to the server: it can be cut, or die without a word until the page begins a new one; calls that match
 * `failing` fail, those that match `held` wait, and the line breaks in place of the answer to the next one that matches
 * the first of `losing`, which is then done with.
 */
export async function lineOf(page: Page) {
  const waiting: (() => void)[] = []
  const line = {
    isCut: false,
    failing: undefined as RegExp | undefined,
    held: undefined as RegExp | undefined,
    losing: [] as RegExp[],
    cut() {},
    die() {},
    release() {
      line.held = undefined
      waiting.splice(0).forEach((send) => send())
    },
  }
  await page.route(/socket\.io/, (route) => (line.isCut ? route.abort() : route.continue()))
  await page.routeWebSocket(/socket\.io/, (client) => {
    if (line.isCut) return client.close()
    const server = client.connectToServer()
    let isDead = false
    let lost: string | undefined
    line.die = () => (isDead = true)
    server.onMessage((message) => {
      if (lost && String(message).startsWith(lost)) return client.close()
      if (!isDead) client.send(message)
    })
    client.onMessage((message) => {
      if (isDead) return
      const answer = `43${/^42(\d+)/.exec(String(message))?.[1]}[`
      if (line.losing[0]?.test(String(message))) {
        line.losing.shift()
        lost = answer
      }
      if (line.held?.test(String(message))) return waiting.push(() => server.send(message))
      if (!line.failing?.test(String(message))) return server.send(message)
      client.send(`${answer}{"name":"GeneralError","code":500}]`)
    })
    line.cut = () => {
      line.isCut = true
      void client.close()
    }
  })
  return line
}
