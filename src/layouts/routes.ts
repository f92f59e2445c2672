import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const openRoutes: RouteRecordRaw[] = [
  { path: '/newprofile', name: 'newprofile', meta: { title: 'newprofile' }, component: NotBuiltYet },
  { path: '/fullprofile', name: 'fullprofile', meta: { title: 'fullprofile' }, component: NotBuiltYet },
]

export const framedRoutes: RouteRecordRaw[] = [
  { path: '/iltview1', name: 'ilt22', meta: { title: 'ilt22' }, component: NotBuiltYet },
  { path: '/iltview2', name: 'ilt2', meta: { title: 'ilt2' }, component: NotBuiltYet },
]
