/*
 * Declares the route `/sync-status`, whose view is a dynamic import.
 */
import { screen } from '@/store/screens'

export const framedRoutes = [screen('Sync Status', '/sync-status', () => import('./SyncReport.vue'))]
