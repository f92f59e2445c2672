import { screen } from '@/store/screens'

/** For authors. No screen leads here: they are opened by their address. */
export const openRoutes = [
  screen('ILT Viewer', '/iltViewer', () => import('./IltViewer.vue')),
  screen('CBT Viewer', '/cbtViewer', () => import('./CbtViewer.vue')),
]
