import { screen } from '@/store/screens'

export const openRoutes = [
  screen('newprofile', '/newprofile', () => import('./samples/Newprofile.vue')),
  screen('fullprofile', '/fullprofile', () => import('./samples/Fullprofile.vue')),
]

export const framedRoutes = [
  screen('ilt22', '/iltview1', () => import('./samples/Ilt2.vue'), 'ilt22'),
  screen('ilt2', '/iltview2', () => import('./samples/Demotocheckhtml.vue'), 'ilt2'),
  // Only the player has a page to present, or a text to read along with.
  screen('iltview', '/iltview', () => import('./NothingHere.vue'), 'dropzone'),
  screen('Read Along', '/readAlong', () => import('./NothingHere.vue')),
]
