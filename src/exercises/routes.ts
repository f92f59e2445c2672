import type { RouteRecordRaw } from 'vue-router'

export const framedRoutes: RouteRecordRaw[] = [
  // Only the player has a text to read along with: by this address there is nothing to show.
  { path: '/readAlong', name: 'readAlong', meta: { title: 'Read Along' }, component: { render: () => null } },
]
