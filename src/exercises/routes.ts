import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const framedRoutes: RouteRecordRaw[] = [
  { path: '/readAlong', name: 'readAlong', meta: { title: 'Read Along' }, component: NotBuiltYet },
]
