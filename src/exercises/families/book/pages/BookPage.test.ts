/*
 * Mounts the real BookPage with the Quasar plugin in a detached element, and reads the labels of
 * the footer buttons in their order.
 */
import * as quasar from 'quasar'
import { expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import BookPage from './BookPage.vue'

vi.mock('@/api/server-client', () => ({ app: {}, client: { on() {} }, mediaBaseUrl: () => '' }))
// Puts Quasar's client build in place of the package's usual entry, so that the test and the
// component share it.
vi.mock('quasar', () => vi.importActual('quasar/dist/quasar.client.js'))

test('a single page has the buttons of its film in its footer', async () => {
  const page = { background: '', controls: { play_pause: true }, page: [{ video: 'rain.mp4' }] }
  const book = { show_footer: true, pages: [page] }
  const shown = document.createElement('div')
  createApp(BookPage, { book, page, number: 1, isOpen: true, isDouble: false, isActive: false, locked: false })
    .use(quasar.Quasar, { components: quasar as object, directives: quasar as object })
    .mount(shown)
  // Lets Vue finish the updates that mounting has queued before the buttons are looked up.
  await nextTick()
  const buttons = [...shown.querySelectorAll('.page-footer button')]
  expect(buttons.map((button) => button.getAttribute('aria-label'))).toEqual(['Play the film', 'Stop the film'])
})
