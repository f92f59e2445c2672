/*
 * Holds the routes for signing in and for arriving from elsewhere. `Login` is imported outright
 * and so comes with this module, while the other screens are fetched by a dynamic import when
 * their loader is called.
 */
import type { RouteRecordRaw } from 'vue-router'
import { screen } from '@/store/screens'
import type { LegalText } from './legal/LegalPanel.vue'
import Login from './Login.vue'

/**
 * One component serves all the legal pages; the `text` prop, fixed for each route, tells it which
 * to show.
 */
const legalPage = (title: string, path: string, text: LegalText): RouteRecordRaw => ({
  ...screen(title, path, () => import('./legal/LegalPage.vue')),
  props: { text },
})

export const openRoutes: RouteRecordRaw[] = [
  // Part of the first load.
  { path: '/', name: 'login', meta: { title: 'Login' }, component: Login },
  legalPage('Disclaimer', '/disclaimer', 'Disclaimer'),
  legalPage('Terms and conditions', '/termsandcondition', 'Termsandcondition'),
  legalPage('Privacy policy', '/privacypolicy', 'Privacypolicy'),
  screen('Set Credential', '/setCredential', () => import('./credentials/SetCredential.vue')),
]

/** Without any frame. */
export const outerRoutes: RouteRecordRaw[] = [
  screen('InitialScreen', '/welcome', () => import('./set-up/InitialScreen.vue')),
  screen('partnerlogin', '/partnerlogin/:id?', () => import('./arrivals/PartnerLogin.vue'), 'partnerlogin'),
  screen('thirdPartyLogin', '/thirdPartyLogin', () => import('./arrivals/ThirdPartyLogin.vue')),
]
