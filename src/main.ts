import { createPinia } from 'pinia'
import { Loading, Notify, Quasar } from 'quasar'
// The first load has the round icons: a set is one file, and the plain one, which all other screens use, is large.
import iconSet from 'quasar/icon-set/svg-material-icons-round'
import 'quasar/dist/quasar.css'
import { createApp } from 'vue'
import { watchSession } from './api/session'
import App from './App.vue'
import { countDoublePressOnce } from './mixins/screen/one-press'
import { router } from './router/router'
import { keepFields } from './store/kept-fields'
import './styles.css'
import './theme.css'

watchSession()
countDoublePressOnce()

// It is gone where this browser has been told why the application cannot start.
const place = document.getElementById('app')
if (place) {
  createApp(App)
    .use(createPinia().use(keepFields))
    .use(Quasar, { plugins: { Loading, Notify }, iconSet })
    .use(router)
    .mount(place)
}

/** Takes the loader away; whoever came back to the start page with the browser's button goes forward again. */
function back_block() {
  document.getElementById('loader5')?.style.setProperty('display', 'none')
  const [arrival] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  if (arrival?.type !== 'reload') history.forward()
}
void router.isReady().finally(back_block)
