/*
 * Lists the report screens with their names, addresses and components. The components stand as
 * functions that import them, so loading this list does not load the screens. The paths begin with
 * a slash, which the router takes as full addresses even for routes nested in another.
 */
import type { RouteRecordRaw } from 'vue-router'
import { screen } from '@/store/screens'

/**
 * The address /assignmentReport is also written out in attempts/learner-report.ts, where a
 * learner's report goes back to the list; a change here must be made there too.
 */
export const framedRoutes: RouteRecordRaw[] = [
  screen('assignmentSummaryReport', '/assignmentSummaryReport', () => import('./summary/AssignmentSummaryReport.vue')),

  screen('Assignment Report', '/assignmentReport', () => import('./assignments/AssignmentReport.vue')),
  screen(
    'Assignment Report Learners',
    '/assignmentReportLearners',
    () => import('./assignments/AssignmentReportLearners.vue'),
  ),
  screen('Leader Board', '/leaderBoard', () => import('./assignments/LeaderBoard.vue')),
  screen('Assignmentwise Heatmap', '/assignmentwiseHeatmap', () => import('./heat-map/AssignmentwiseHeatmap.vue')),
  screen(
    'Assignment Report Asset List',
    '/assignmentReportAssetList',
    () => import('./attempts/AssignmentReportAssetList.vue'),
  ),
  screen(
    'Student Assignment Report',
    '/studentAssignmentReport',
    () => import('./attempts/StudentAssignmentReport.vue'),
  ),

  screen('Class Report', '/class-report', () => import('./classes/ClassReport.vue')),
  screen(
    'Class Report Learner Assignment',
    '/classReportLearnerAssignmentList',
    () => import('./classes/ClassReportLearnerAssignmentList.vue'),
  ),

  screen('ClasswiseLearnersReport', '/classwiseLearnersReport', () => import('./usage/ClasswiseLearnersReport.vue')),
  screen('SingleLearnerReport', '/singleLearnerReport', () => import('./usage/SingleLearnerReport.vue')),
  screen('Teacher Report', '/teacherReport', () => import('./trainers/TeacherReport.vue')),
]
