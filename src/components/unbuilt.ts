import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from './NotBuiltYet.vue'

/** The route of a screen that is still being built. */
export const unbuilt = (title: string, path: string, name?: string): RouteRecordRaw => ({
  path,
  name,
  meta: { title },
  component: NotBuiltYet,
})
