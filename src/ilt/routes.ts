import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'

export const openRoutes: RouteRecordRaw[] = [
  unbuilt('ILT Viewer', '/iltViewer', 'iltViewer'),
  unbuilt('CBT Viewer', '/cbtViewer', 'cbtViewer'),
]

export const framedRoutes: RouteRecordRaw[] = [unbuilt('iltview', '/iltview', 'dropzone')]
