import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'

export const framedRoutes: RouteRecordRaw[] = [
  {
    path: '/dashboard',
    name: 'dashboard',
    meta: { title: 'Dashboard' },
    component: () => import('./Dashboard.vue'),
  },
  unbuilt('Send Notifications', '/send-notification', 'send-notification'),
  unbuilt('Dashboard: Learner', '/lDashboard', 'lDashboard'),
  unbuilt('Dashboard: Incharge', '/hDashboard', 'hDashboard'),
  unbuilt("Incharge's Dashboard", '/hodeSubDashboard', 'hodeSubDashboard'),
  unbuilt('Term Close', '/termCloseDash', 'termCloseDash'),
  unbuilt('Sync Status', '/sync-status', 'sync-status'),
  unbuilt('', '/lxColab', 'lxCollab'),
  unbuilt('Messages', '/messages', 'messages'),
]
