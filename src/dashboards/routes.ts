import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'
import { screen } from '@/store/screens'

export const framedRoutes: RouteRecordRaw[] = [
  {
    path: '/dashboard',
    name: 'dashboard',
    meta: { title: 'Dashboard' },
    component: () => import('./Dashboard.vue'),
  },
  unbuilt('Send Notifications', '/send-notification', 'send-notification'),
  unbuilt('Dashboard: Learner', '/lDashboard', 'lDashboard'),
  screen('Dashboard: Incharge', '/hDashboard', () => import('./incharge/HodeDashboard.vue')),
  screen("Incharge's Dashboard", '/hodeSubDashboard', () => import('./incharge/HodeSubDashboard.vue')),
  unbuilt('Term Close', '/termCloseDash', 'termCloseDash'),
  screen('Sync Status', '/sync-status', () => import('./sync/SyncReport.vue')),
  unbuilt('', '/lxColab', 'lxCollab'),
  unbuilt('Messages', '/messages', 'messages'),
]
