import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const openRoutes: RouteRecordRaw[] = [
  { path: '/iltViewer', name: 'iltViewer', meta: { title: 'ILT Viewer' }, component: NotBuiltYet },
  { path: '/cbtViewer', name: 'cbtViewer', meta: { title: 'CBT Viewer' }, component: NotBuiltYet },
]

export const framedRoutes: RouteRecordRaw[] = [
  { path: '/iltview', name: 'dropzone', meta: { title: 'iltview' }, component: NotBuiltYet },
]
