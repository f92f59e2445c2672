import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const openRoutes: RouteRecordRaw[] = [
  {
    path: '/evaluateExContentPage',
    name: 'evaluateExContentPage',
    meta: { title: 'Exercise' },
    component: NotBuiltYet,
  },
]

export const framedRoutes: RouteRecordRaw[] = [
  { path: '/evaluateTask', name: 'evaluateTask', meta: { title: 'Evaluate Task' }, component: NotBuiltYet },
  {
    path: '/evaluateTaskAssets',
    name: 'evaluateTaskAssets',
    meta: { title: 'Evaluate Task Assets' },
    component: NotBuiltYet,
  },
  {
    path: '/evaluateTaskAssetsLearner',
    name: 'evaluateTaskAssetsLearner',
    meta: { title: 'Evaluate Task Assets Learner' },
    component: NotBuiltYet,
  },
]
