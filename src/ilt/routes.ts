/*
 * Registers the path /iltview, with its component imported on demand.
 */
import { screen } from '@/store/screens'

export const framedRoutes = [screen('iltview', '/iltview', () => import('./NoPage.vue'), 'dropzone')]
