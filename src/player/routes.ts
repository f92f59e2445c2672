/*
 * Declares the exercise page, whose component is imported only when its loader runs.
 */
import { screen } from '@/store/screens'

export const openRoutes = [screen('Exercise', '/ex-content-page', () => import('./page/ExContentPage.vue'))]
