import type { ClosePopup } from 'quasar'

declare module 'vue' {
  interface GlobalDirectives {
    vClosePopup: typeof ClosePopup
  }
}
