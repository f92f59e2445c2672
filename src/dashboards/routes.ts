import type { RouteRecordRaw } from 'vue-router'
import { screen } from '@/store/screens'

export const framedRoutes: RouteRecordRaw[] = [
  screen('Dashboard', '/dashboard', () => import('./Dashboard.vue')),
  screen('Send Notifications', '/send-notification', () => import('./notices/SendNotification.vue')),
  screen('Dashboard: Learner', '/lDashboard', () => import('./learner/StudentDashboard.vue')),
  screen('Dashboard: Incharge', '/hDashboard', () => import('./incharge/HodeDashboard.vue')),
  screen("Incharge's Dashboard", '/hodeSubDashboard', () => import('./incharge/HodeSubDashboard.vue')),
  screen('Term Close', '/termCloseDash', () => import('./term/TermCloseDash.vue')),
  screen('Sync Status', '/sync-status', () => import('./sync/SyncReport.vue')),
  screen('', '/lxColab', () => import('./live/lxColab.vue'), 'lxCollab'),
  screen('Messages', '/messages', () => import('./notices/Messages.vue')),
]
