/*
 * Lists two vocabulary pages under one title, each loaded through its own `import()`.
 */
import type { RouteRecordRaw } from 'vue-router'
import { screen } from '@/store/screens'

export const framedRoutes: RouteRecordRaw[] = [
  screen('Words', '/words', () => import('./WordsScreen.vue')),
  screen('Words', '/vocabulary', () => import('./VocabularyScreen.vue')),
]
