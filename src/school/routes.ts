import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const framedRoutes: RouteRecordRaw[] = [
  { path: '/school-setup', meta: { title: 'School Setup' }, component: NotBuiltYet },
  { path: '/setDefaults', name: 'setDefaults', meta: { title: 'Set Defaults' }, component: NotBuiltYet },
  { path: '/editSiteConfig', name: 'editSiteConfig', meta: { title: 'Edit Site Config' }, component: NotBuiltYet },
  { path: '/schoolManagment', name: 'schoolManagment', meta: { title: 'School Management' }, component: NotBuiltYet },
  { path: '/importProducts', meta: { title: 'Import Product' }, component: NotBuiltYet },
  { path: '/sites', meta: { title: 'Sites' }, component: NotBuiltYet },
  { path: '/enumeration', name: 'enumeration', meta: { title: 'Enumeration List' }, component: NotBuiltYet },
  {
    path: '/enumerationDetail',
    name: 'enumerationDetail',
    meta: { title: 'Enumeration Detail' },
    component: NotBuiltYet,
  },
  {
    path: '/createEnumeration',
    name: 'createEnumeration',
    meta: { title: 'Create Enumeration' },
    component: NotBuiltYet,
  },
  { path: '/editEnumeration', name: 'editEnumeration', meta: { title: 'Edit Enumeration' }, component: NotBuiltYet },
  {
    path: '/assignTrainerToClass',
    name: 'assignTrainerToClass',
    meta: { title: 'Assign Trainer to Class' },
    component: NotBuiltYet,
  },
  {
    path: '/assignLearnerToParent',
    name: 'assignLearnerToParent',
    meta: { title: 'Assign Learner To Parent' },
    component: NotBuiltYet,
  },
  { path: '/promotelearners', name: 'promotelearners', meta: { title: 'Promote Learners' }, component: NotBuiltYet },
  { path: '/classAssign', name: 'classAssign', meta: { title: 'Class Assign' }, component: NotBuiltYet },
  { path: '/courses', name: 'courses', meta: { title: 'Course' }, component: NotBuiltYet },
  { path: '/products', name: 'products', meta: { title: 'Products' }, component: NotBuiltYet },
  { path: '/coursedynamic', name: 'coursedynamic', meta: { title: 'Course' }, component: NotBuiltYet },
  { path: '/issueLC', name: 'issueLC', meta: { title: 'Issue LC' }, component: NotBuiltYet },
  { path: '/passout', name: 'passout', meta: { title: 'Passout' }, component: NotBuiltYet },
  { path: '/assignProduct', name: 'assignProduct', meta: { title: 'Assign Product To Class' }, component: NotBuiltYet },
  { path: '/productDetail', name: 'productDetail', meta: { title: 'Product Detail' }, component: NotBuiltYet },
  {
    path: '/editAssignProduct',
    name: 'editAssignProduct',
    meta: { title: 'Edit Assigned Product' },
    component: NotBuiltYet,
  },
]
