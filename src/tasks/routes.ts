import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const openRoutes: RouteRecordRaw[] = [
  {
    path: '/ex-content-page-media',
    name: 'ex-content-page-media',
    meta: { title: 'Exercise Media' },
    component: NotBuiltYet,
  },
]

export const framedRoutes: RouteRecordRaw[] = [
  { path: '/createTask', name: 'createTask', meta: { title: 'Create Task' }, component: NotBuiltYet },
  { path: '/assignTask', name: 'assignTask', meta: { title: 'Create Assignment' }, component: NotBuiltYet },
  { path: '/taskEdit', name: 'taskEdit', meta: { title: ' Edit Task' }, component: NotBuiltYet },
  { path: '/taskDetail', name: 'taskDetail', meta: { title: ' Task Detail' }, component: NotBuiltYet },
  {
    path: '/assignmentDetail',
    name: 'assignmentDetail',
    meta: { title: ' Assignment Detail' },
    component: NotBuiltYet,
  },
  { path: '/taskdetail', name: 'taskdetail', meta: { title: 'Task Detail' }, component: NotBuiltYet },
  { path: '/task-list', name: 'task-list', meta: { title: 'Task List' }, component: NotBuiltYet },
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
  {
    path: '/assi-list-stud',
    name: 'assi-list-stud',
    meta: { title: 'Student Assignment List' },
    component: NotBuiltYet,
  },
  { path: '/mediaAssignment', name: 'mediaAssignment', meta: { title: 'Media Assignment' }, component: NotBuiltYet },
]
