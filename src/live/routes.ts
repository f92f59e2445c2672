/*
 * Declares one framed screen, whose component is imported on demand.
 */
import { screen } from '@/store/screens'

export const framedRoutes = [screen('', '/lxColab', () => import('./lxColab.vue'), 'lxCollab')]
