import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'

export const openRoutes: RouteRecordRaw[] = [
  unbuilt('Exercise Media', '/ex-content-page-media', 'ex-content-page-media'),
]

export const framedRoutes: RouteRecordRaw[] = [
  unbuilt('Create Task', '/createTask', 'createTask'),
  unbuilt('Create Assignment', '/assignTask', 'assignTask'),
  unbuilt(' Edit Task', '/taskEdit', 'taskEdit'),
  unbuilt(' Task Detail', '/taskDetail', 'taskDetail'),
  unbuilt(' Assignment Detail', '/assignmentDetail', 'assignmentDetail'),
  unbuilt('Task Detail', '/taskdetail', 'taskdetail'),
  unbuilt('Task List', '/task-list', 'task-list'),
  {
    path: '/assi-list',
    name: 'assi-list',
    meta: { title: 'Assignment List' },
    component: () => import('./AssiList.vue'),
  },
  {
    path: '/assi-container',
    name: 'assi-container',
    meta: { title: 'Assignments' },
    component: () => import('./AssiContainer.vue'),
  },
  unbuilt('Student Assignment List', '/assi-list-stud', 'assi-list-stud'),
  unbuilt('Media Assignment', '/mediaAssignment', 'mediaAssignment'),
]
