/*
 * Lists the screens for tasks and assignments in two groups, each entry with a title, a path and a
 * loader for its component. The loaders call `import()`, so a component is fetched only when its
 * loader runs, not with this list.
 */
import { screen } from '@/store/screens'

export const openRoutes = [
  screen('Exercise Media', '/ex-content-page-media', () => import('./media/ExContentPageMedia.vue')),
]

/**
 * Paths are also written out elsewhere: `useStartAssigning` pushes '/task-list' as text, so a path
 * renamed here must be renamed there too.
 */
export const framedRoutes = [
  screen('Create Task', '/createTask', () => import('./task-form/CreateTask.vue')),
  screen('Task List', '/task-list', () => import('./task-list/TaskList.vue')),
  screen(' Task Detail', '/taskDetail', () => import('./task-list/TaskDetailspage.vue')),
  screen('Task Detail', '/taskdetail', () => import('./task-list/Taskdetail.vue')),
  screen(' Edit Task', '/taskEdit', () => import('./task-list/TaskEdit.vue')),

  screen('Create Assignment', '/assignTask', () => import('./assignment-form/AssignTask.vue')),
  screen('Assignment List', '/assi-list', () => import('./assignment-list/AssiList.vue')),
  screen('Assignments', '/assi-container', () => import('./assignment-list/AssiContainer.vue')),
  screen('Student Assignment List', '/assi-list-stud', () => import('./assignment-list/AssiListStud.vue')),
  screen(' Assignment Detail', '/assignmentDetail', () => import('./assignment-detail/Assignmentdetail.vue')),
  screen('Media Assignment', '/mediaAssignment', () => import('./media/NoMedium.vue')),
]
