/*
 * Lists the course screens by title and path; each import waits in a function until that is
 * called.
 */
import { screen } from '@/store/screens'

export const framedRoutes = [
  screen('Products', '/products', () => import('./Products.vue')),
  screen('Course', '/courses', () => import('./Courses.vue')),
  screen('Course', '/coursedynamic', () => import('./Coursedynamic.vue')),
  screen('Set Defaults', '/setDefaults', () => import('./SetDefaults.vue')),
]
