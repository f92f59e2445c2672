import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const openRoutes: RouteRecordRaw[] = [
  { path: '/ex-content-page', name: 'ex-content-page', meta: { title: 'Exercise' }, component: NotBuiltYet },
]
