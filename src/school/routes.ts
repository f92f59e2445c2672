/*
 * Lists the school's screens as routes, each built by `screen` from a title, a path and a loader.
 * The loaders wrap a dynamic import in a function, so the code of a screen is fetched when its
 * loader is called and not when this list is read.
 */
import type { RouteRecordRaw } from 'vue-router'
import { screen } from '@/store/screens'

/**
 * The paths are fixed and differ from one another, so their order decides nothing. Three of them,
 * `/passout`, `/promotelearners` and `/classAssign`, are also written out as strings in the term
 * steps, which go there by path: a change here has to be made there too.
 */
export const framedRoutes: RouteRecordRaw[] = [
  screen('School Setup', '/school-setup', () => import('./hierarchy/SchoolSetup.vue')),
  screen('Edit Site Config', '/editSiteConfig', () => import('./hierarchy/EditSiteConfig.vue')),
  screen('School Management', '/schoolManagment', () => import('./hierarchy/SchoolManagment.vue')),
  screen('Import Product', '/importProducts', () => import('./products/ImportProducts.vue')),
  screen('Sites', '/sites', () => import('./hierarchy/Sites.vue')),
  screen('Enumeration List', '/enumeration', () => import('./enumerations/EnumerationList.vue')),
  screen('Enumeration Detail', '/enumerationDetail', () => import('./enumerations/EnumerationDetail.vue')),
  screen('Create Enumeration', '/createEnumeration', () => import('./enumerations/EnumerationForm.vue')),
  screen('Edit Enumeration', '/editEnumeration', () => import('./enumerations/EditEnumeration.vue')),
  screen('Assign Trainer to Class', '/assignTrainerToClass', () => import('./links/AssignTrainerToClass.vue')),
  screen('Assign Learner To Parent', '/assignLearnerToParent', () => import('./links/AssignLearnerToParent.vue')),
  screen('Promote Learners', '/promotelearners', () => import('./learners/PromoteLearners.vue')),
  screen('Class Assign', '/classAssign', () => import('./learners/AssignLearnersToClass.vue')),
  screen('Issue LC', '/issueLC', () => import('./learners/IssueLC.vue')),
  screen('Passout', '/passout', () => import('./learners/Passout.vue')),
  screen('Assign Product To Class', '/assignProduct', () => import('./products/ProductList.vue')),
  screen('Product Detail', '/productDetail', () => import('./products/ProductDetail.vue')),
  screen('Edit Assigned Product', '/editAssignProduct', () => import('./products/EditAssignProduct.vue')),
]
