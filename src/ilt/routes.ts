import { screen } from '@/store/screens'

export const framedRoutes = [screen('iltview', '/iltview', () => import('./page/Iltview.vue'), 'dropzone')]
