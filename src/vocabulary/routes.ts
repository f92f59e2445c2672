import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const framedRoutes: RouteRecordRaw[] = [
  { path: '/words', name: 'words', meta: { title: 'Words' }, component: NotBuiltYet },
  { path: '/vocabulary', name: 'vocabulary', meta: { title: 'Words' }, component: NotBuiltYet },
]
