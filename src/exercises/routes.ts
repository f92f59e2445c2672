import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'

export const framedRoutes: RouteRecordRaw[] = [unbuilt('Read Along', '/readAlong', 'readAlong')]
