import { setTimeout } from 'node:timers/promises'
import type { Page } from '@playwright/test'
import type { App } from 'vue'
import { accessibilityFaults } from '../accessibility'
import { expect } from '../school'

/** Watches a page from before its first load: what goes wrong in it, and whether it still waits for anything. */
export function watchPage(page: Page) {
  const errors: string[] = []
  const waiting = new Set<unknown>()
  let lastNews = Date.now()
  const note = (what: unknown, isWaiting: boolean) => {
    if (isWaiting) waiting.add(what)
    else waiting.delete(what)
    lastNews = Date.now()
  }

  page.on('pageerror', ({ message }) => errors.push(message))
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text().replace(/\n.*/s, '')))
  page.on('request', (request) => request.resourceType() === 'script' && note(request, true))
  page.on('requestfinished', (request) => note(request, false)).on('requestfailed', (request) => note(request, false))
  page.on('websocket', (socket) => {
    waiting.clear()
    // A call and its answer carry the same number, also when the answer is compressed.
    const follow = (isSent: boolean) => (frame: { payload: string | Buffer }) => {
      const [, number] = (isSent ? /^42(\d+)/ : /^4(?:3|61-)(\d+)/).exec(String(frame.payload)) ?? []
      if (number) note(number, isSent)
    }
    socket.on('framesent', follow(true)).on('framereceived', follow(false))
  })

  async function settled() {
    lastNews = Date.now()
    await expect.poll(() => !waiting.size && Date.now() - lastNews > 120, { intervals: [40] }).toBe(true)
  }
  return { errors, settled }
}

/** The addresses of the application's own route table, without their parameters. */
export const allAddresses = (page: Page) =>
  page.evaluate(() => {
    const { __vue_app__: app } = document.getElementById('app') as unknown as { __vue_app__: App }
    const paths = app.config.globalProperties.$router.getRoutes().map(({ path }) => path.replace(/\/:.*/, ''))
    return [...new Set(paths)].map((path) => path || '/no-such-page')
  })

/** What nobody should be shown. */
export async function faultsOfScreen(page: Page, { isNew }: { isNew: boolean }): Promise<string[]> {
  const look = () =>
    page.evaluate(() => {
      const app = document.getElementById('app') as HTMLElement
      const content = app.querySelector<HTMLElement>('.q-page-container') ?? app
      return [
        !content.innerText.trim() && 'The page is blank',
        document.getElementById('loader')?.checkVisibility() && 'The loader stays',
        app.scrollWidth > app.clientWidth && 'The page scrolls sideways',
      ].filter((fault) => typeof fault === 'string')
    })
  return [...(await lasting(look)), ...(isNew ? await lasting(() => accessibilityFaults(page)) : [])]
}

/** What slides or fades in is judged when it has arrived. */
async function lasting(find: () => Promise<string[]>, tries = 5): Promise<string[]> {
  const faults = await find()
  if (!faults.length || !tries) return faults
  await setTimeout(700)
  return lasting(find, tries - 1)
}
