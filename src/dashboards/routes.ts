import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const framedRoutes: RouteRecordRaw[] = [
  {
    path: '/dashboard',
    name: 'dashboard',
    meta: { title: 'Dashboard' },
    component: () => import('./Dashboard.vue'),
  },
  {
    path: '/send-notification',
    name: 'send-notification',
    meta: { title: 'Send Notifications' },
    component: NotBuiltYet,
  },
  { path: '/lDashboard', name: 'lDashboard', meta: { title: 'Dashboard: Learner' }, component: NotBuiltYet },
  { path: '/hDashboard', name: 'hDashboard', meta: { title: 'Dashboard: Incharge' }, component: NotBuiltYet },
  {
    path: '/hodeSubDashboard',
    name: 'hodeSubDashboard',
    meta: { title: "Incharge's Dashboard" },
    component: NotBuiltYet,
  },
  { path: '/termCloseDash', name: 'termCloseDash', meta: { title: 'Term Close' }, component: NotBuiltYet },
  { path: '/sync-status', name: 'sync-status', meta: { title: 'Sync Status' }, component: NotBuiltYet },
  { path: '/lxColab', name: 'lxCollab', component: NotBuiltYet },
  { path: '/messages', name: 'messages', meta: { title: 'Messages' }, component: NotBuiltYet },
]
