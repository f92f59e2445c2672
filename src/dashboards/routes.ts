/*
 * Lists the dashboard screens as routes. Each component stands behind a function that imports it,
 * so that loading this list loads none of the screens yet.
 */
import type { RouteRecordRaw } from 'vue-router'
import { screen } from '@/store/screens'

export const framedRoutes: RouteRecordRaw[] = [
  screen('Dashboard', '/dashboard', () => import('./Dashboard.vue')),
  screen('Dashboard: Learner', '/lDashboard', () => import('./learner/StudentDashboard.vue')),
  screen('Dashboard: Incharge', '/hDashboard', () => import('./incharge/HodeDashboard.vue')),
  screen("Incharge's Dashboard", '/hodeSubDashboard', () => import('./incharge/HodeSubDashboard.vue')),
  screen('Term Close', '/termCloseDash', () => import('./incharge/TermCloseDash.vue')),
]
