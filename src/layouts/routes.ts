import type { RouteRecordRaw } from 'vue-router'

export const openRoutes: RouteRecordRaw[] = [
  {
    path: '/newprofile',
    name: 'newprofile',
    meta: { title: 'newprofile' },
    component: () => import('./samples/Newprofile.vue'),
  },
  {
    path: '/fullprofile',
    name: 'fullprofile',
    meta: { title: 'fullprofile' },
    component: () => import('./samples/Fullprofile.vue'),
  },
]

export const framedRoutes: RouteRecordRaw[] = [
  { path: '/iltview1', name: 'ilt22', meta: { title: 'ilt22' }, component: () => import('./samples/Ilt2.vue') },
  {
    path: '/iltview2',
    name: 'ilt2',
    meta: { title: 'ilt2' },
    component: () => import('./samples/Demotocheckhtml.vue'),
  },
]
