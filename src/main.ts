import { createApp } from 'vue'
import { Quasar } from 'quasar'
import 'quasar/src/css/index.sass'
createApp({ template: '' }).use(Quasar).mount('#app')
