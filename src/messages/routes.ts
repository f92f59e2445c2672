/*
 * Declares two framed screens, whose components are imported on demand.
 */
import { screen } from '@/store/screens'

export const framedRoutes = [
  screen('Messages', '/messages', () => import('./Messages.vue')),
  screen('Send Notifications', '/send-notification', () => import('./SendNotification.vue')),
]
