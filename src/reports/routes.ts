import type { RouteRecordRaw } from 'vue-router'
import { unbuilt } from '@/components/unbuilt'

export const framedRoutes: RouteRecordRaw[] = [
  {
    path: '/assignmentSummaryReport',
    name: 'assignmentSummaryReport',
    meta: { title: 'assignmentSummaryReport' },
    component: () => import('./AssignmentSummaryReport.vue'),
  },
  unbuilt('Teacher Report', '/teacherReport', 'teacherReport'),
  unbuilt('Student Assignment Report', '/studentAssignmentReport', 'studentAssignmentReport'),
  unbuilt('Assignment Report', '/assignmentReport', 'assignmentReport'),
  unbuilt('Assignment Report Learners', '/assignmentReportLearners', 'assignmentReportLearners'),
  unbuilt('Assignment Report Asset List', '/assignmentReportAssetList', 'assignmentReportAssetList'),
  unbuilt('Class Report', '/class-report', 'class-report'),
  unbuilt('Class Report Learner Assignment', '/classReportLearnerAssignmentList', 'classReportLearnerAssignmentList'),
  unbuilt('Assignmentwise Heatmap', '/assignmentwiseHeatmap', 'assignmentwiseHeatmap'),
  unbuilt('ClasswiseLearnersReport', '/classwiseLearnersReport', 'classwiseLearnersReport'),
  unbuilt('SingleLearnerReport', '/singleLearnerReport', 'singleLearnerReport'),
  unbuilt('Leader Board', '/leaderBoard', 'leaderBoard'),
]
