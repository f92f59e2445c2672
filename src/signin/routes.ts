import type { RouteRecordRaw } from 'vue-router'
import { screen } from '@/store/screens'
import Login from './Login.vue'

export const openRoutes: RouteRecordRaw[] = [
  { path: '/', name: 'login', meta: { title: 'Login' }, component: Login },
  {
    path: '/disclaimer',
    meta: { title: 'Disclaimer' },
    component: () => import('./legal/LegalPage.vue'),
    props: { text: 'Disclaimer' },
  },
  {
    path: '/termsandcondition',
    meta: { title: 'Terms and conditions' },
    component: () => import('./legal/LegalPage.vue'),
    props: { text: 'Termsandcondition' },
  },
  {
    path: '/privacypolicy',
    meta: { title: 'Privacy policy' },
    component: () => import('./legal/LegalPage.vue'),
    props: { text: 'Privacypolicy' },
  },
  screen('Set Credential', '/setCredential', () => import('./credentials/SetCredential.vue')),
]

/** Without any frame. */
export const outerRoutes: RouteRecordRaw[] = [
  screen('InitialScreen', '/welcome', () => import('./set-up/InitialScreen.vue')),
  screen('partnerlogin', '/partnerlogin/:id?', () => import('./arrivals/PartnerLogin.vue'), 'partnerlogin'),
  screen('thirdPartyLogin', '/thirdPartyLogin', () => import('./arrivals/ThirdPartyLogin.vue')),
]
