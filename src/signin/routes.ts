import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'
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
  { path: '/setCredential', name: 'setCredential', meta: { title: 'Set Credential' }, component: NotBuiltYet },
]

/** Without any frame. */
export const outerRoutes: RouteRecordRaw[] = [
  { path: '/welcome', name: 'welcome', meta: { title: 'InitialScreen' }, component: NotBuiltYet },
  { path: '/partnerlogin/:id?', name: 'partnerlogin', meta: { title: 'partnerlogin' }, component: NotBuiltYet },
  { path: '/thirdPartyLogin', name: 'thirdPartyLogin', meta: { title: 'thirdPartyLogin' }, component: NotBuiltYet },
]
