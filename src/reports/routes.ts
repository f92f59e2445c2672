import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'
import { screen } from '@/store/screens'

export const framedRoutes: RouteRecordRaw[] = [
  screen('assignmentSummaryReport', '/assignmentSummaryReport', () => import('./AssignmentSummaryReport.vue')),
  unbuilt('Teacher Report', '/teacherReport', 'teacherReport'),
  unbuilt('Student Assignment Report', '/studentAssignmentReport', 'studentAssignmentReport'),
  unbuilt('Assignment Report', '/assignmentReport', 'assignmentReport'),
  unbuilt('Assignment Report Learners', '/assignmentReportLearners', 'assignmentReportLearners'),
  unbuilt('Assignment Report Asset List', '/assignmentReportAssetList', 'assignmentReportAssetList'),
  unbuilt('Class Report', '/class-report', 'class-report'),
  unbuilt('Class Report Learner Assignment', '/classReportLearnerAssignmentList', 'classReportLearnerAssignmentList'),
  unbuilt('Assignmentwise Heatmap', '/assignmentwiseHeatmap', 'assignmentwiseHeatmap'),
  unbuilt('ClasswiseLearnersReport', '/classwiseLearnersReport', 'classwiseLearnersReport'),
  screen('SingleLearnerReport', '/singleLearnerReport', () => import('./usage/SingleLearnerReport.vue')),
  unbuilt('Leader Board', '/leaderBoard', 'leaderBoard'),
]
