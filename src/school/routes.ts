import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'
import { screen } from '@/store/screens'

export const framedRoutes: RouteRecordRaw[] = [
  unbuilt('School Setup', '/school-setup'),
  unbuilt('Edit Site Config', '/editSiteConfig', 'editSiteConfig'),
  unbuilt('School Management', '/schoolManagment', 'schoolManagment'),
  screen('Import Product', '/importProducts', () => import('./packages/ImportProducts.vue')),
  screen('Sites', '/sites', () => import('./packages/Sites.vue')),
  unbuilt('Enumeration List', '/enumeration', 'enumeration'),
  unbuilt('Enumeration Detail', '/enumerationDetail', 'enumerationDetail'),
  unbuilt('Create Enumeration', '/createEnumeration', 'createEnumeration'),
  unbuilt('Edit Enumeration', '/editEnumeration', 'editEnumeration'),
  unbuilt('Assign Trainer to Class', '/assignTrainerToClass', 'assignTrainerToClass'),
  unbuilt('Assign Learner To Parent', '/assignLearnerToParent', 'assignLearnerToParent'),
  unbuilt('Promote Learners', '/promotelearners', 'promotelearners'),
  unbuilt('Class Assign', '/classAssign', 'classAssign'),
  unbuilt('Issue LC', '/issueLC', 'issueLC'),
  unbuilt('Passout', '/passout', 'passout'),
  unbuilt('Assign Product To Class', '/assignProduct', 'assignProduct'),
  unbuilt('Product Detail', '/productDetail', 'productDetail'),
  unbuilt('Edit Assigned Product', '/editAssignProduct', 'editAssignProduct'),
]
