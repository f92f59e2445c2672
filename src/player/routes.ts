import type { RouteRecordRaw } from 'vue-router'

export const openRoutes: RouteRecordRaw[] = [
  {
    path: '/ex-content-page',
    name: 'ex-content-page',
    meta: { title: 'Exercise' },
    component: () => import('./page/ExContentPage.vue'),
  },
]
