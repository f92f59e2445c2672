import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'

export const openRoutes: RouteRecordRaw[] = [unbuilt('Exercise', '/evaluateExContentPage', 'evaluateExContentPage')]

export const framedRoutes: RouteRecordRaw[] = [
  unbuilt('Evaluate Task', '/evaluateTask', 'evaluateTask'),
  unbuilt('Evaluate Task Assets', '/evaluateTaskAssets', 'evaluateTaskAssets'),
  unbuilt('Evaluate Task Assets Learner', '/evaluateTaskAssetsLearner', 'evaluateTaskAssetsLearner'),
]
