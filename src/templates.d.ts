/*
 * Makes Quasar's two directives known to Vue's types, for use in templates.
 */
import type { ClosePopup, TouchPan } from 'quasar'

declare module 'vue' {
  interface GlobalDirectives {
    vClosePopup: typeof ClosePopup
    vTouchPan: typeof TouchPan
  }
}
