/*
 * Lists the routes for evaluating work in two separate groups, one for the exercise itself and one
 * for the lists that lead to it. Each component is imported only when its function is called.
 */
import type { RouteRecordRaw } from 'vue-router'
import { screen } from '@/store/screens'

export const openRoutes: RouteRecordRaw[] = [
  screen('Exercise', '/evaluateExContentPage', () => import('./page/EvaluateExContentPage.vue')),
]

export const framedRoutes: RouteRecordRaw[] = [
  screen('Evaluate Task', '/evaluateTask', () => import('./lists/EvaluateTask.vue')),
  screen('Evaluate Task Assets', '/evaluateTaskAssets', () => import('./lists/EvaluateTaskAssets.vue')),
  screen(
    'Evaluate Task Assets Learner',
    '/evaluateTaskAssetsLearner',
    () => import('./lists/EvaluateTaskAssetsLearner.vue'),
  ),
]
