import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const framedRoutes: RouteRecordRaw[] = [
  {
    path: '/assignmentSummaryReport',
    name: 'assignmentSummaryReport',
    meta: { title: 'assignmentSummaryReport' },
    component: () => import('./AssignmentSummaryReport.vue'),
  },
  { path: '/teacherReport', name: 'teacherReport', meta: { title: 'Teacher Report' }, component: NotBuiltYet },
  {
    path: '/studentAssignmentReport',
    name: 'studentAssignmentReport',
    meta: { title: 'Student Assignment Report' },
    component: NotBuiltYet,
  },
  { path: '/assignmentReport', name: 'assignmentReport', meta: { title: 'Assignment Report' }, component: NotBuiltYet },
  {
    path: '/assignmentReportLearners',
    name: 'assignmentReportLearners',
    meta: { title: 'Assignment Report Learners' },
    component: NotBuiltYet,
  },
  {
    path: '/assignmentReportAssetList',
    name: 'assignmentReportAssetList',
    meta: { title: 'Assignment Report Asset List' },
    component: NotBuiltYet,
  },
  { path: '/class-report', name: 'class-report', meta: { title: 'Class Report' }, component: NotBuiltYet },
  {
    path: '/classReportLearnerAssignmentList',
    name: 'classReportLearnerAssignmentList',
    meta: { title: 'Class Report Learner Assignment' },
    component: NotBuiltYet,
  },
  {
    path: '/assignmentwiseHeatmap',
    name: 'assignmentwiseHeatmap',
    meta: { title: 'Assignmentwise Heatmap' },
    component: NotBuiltYet,
  },
  {
    path: '/classwiseLearnersReport',
    name: 'classwiseLearnersReport',
    meta: { title: 'ClasswiseLearnersReport' },
    component: NotBuiltYet,
  },
  {
    path: '/singleLearnerReport',
    name: 'singleLearnerReport',
    meta: { title: 'SingleLearnerReport' },
    component: NotBuiltYet,
  },
  { path: '/leaderBoard', name: 'leaderBoard', meta: { title: 'Leader Board' }, component: NotBuiltYet },
]
