import type { Assignment } from './assignment'
import type { Task } from './task'
import type { PersonName } from '../people/user-profile'

/** What a report needs to know of an assignment in order to go into it. */
export type ReportedAssignment = Pick<Assignment, 'uid' | 'title' | 'tasks'>

/** A row of `get-assignment-filter`. Of its learners, a learner finds only himself and a parent only the children. */
export interface AssignmentReportRow extends ReportedAssignment, Pick<Assignment, 'isexam' | 'createdAt' | 'learners'> {
  /** Full name. */
  creator: string
  tasktype: Task['tasktype']
  totalAssets: number
  totLearners: number
  attemptLearners: number
}

/** A row of `assignment-overview`: a learner who has begun the assignment. */
export interface OverviewRow {
  actor: string
  attemptedassets: number
  /** Percent. */
  score: number
}

/** A learner in `get-heatmap-data`; `extra` is the account's id. */
export interface HeatmapRow {
  name: string
  extra: string
  data: HeatmapCell[]
}

export interface HeatmapCell {
  /** "Q1", "Q2" … */
  x: string
  /** Whole percent, or `NOT_ATTEMPTED`. */
  y: number
  /** The asset's id. */
  extra: string
  /** The same asset may stand in two tasks. */
  taskID: string
}

export const NOT_ATTEMPTED = -1

/** Equal percentages share a rank: 1, 1, 3. */
interface Ranked {
  rank: number
  avatar: string | null
  percentage: number
}

/** A row of `get-leader-board-data`. `ws` and `boggle` are the points of these two games, `cbt` those of the rest. */
export interface LeaderBoardRow extends Ranked {
  name: string
  evaluation: 'pending' | ''
  cbt: number
  ws: number
  boggle: number
}

/** A row of `get-dashboard-learner-leaderboard-data`. */
export interface ClassRankingRow extends Ranked {
  name: PersonName | null
}

/** A row of `getclassreport`; `id` is the account's. */
export interface ClassReportRow {
  id: string
  uname: string
  rollno: number
  activeAssignment: number
  activeAttempted: number
  activePending: number
  expireAssignment: number
  expireAttempted: number
  expireUnattempted: number
}

/** A row of `learners-assignment-list`. */
export interface LearnerAssignmentRow extends ReportedAssignment, Pick<Assignment, 'id' | 'createdAt'> {
  creator: string
  /** Percent. */
  score: number
  totalAssets: number
  attemptAssets: number
}

/** A learner of a class in `learners-report`. */
export interface LearnerUsageRow {
  name: string
  uid: string
  totalAssignments: number
  allAssignmentsAttempted: number
  /** In the period. */
  attemptedAssignments: number
  /** HH:MM. */
  usage: string
}

/** An assignment of a learner in `learners-report`. */
export interface AssignmentUsageRow {
  assignmentname: string
  totalassets: number
  /** In the period. */
  attemptedassets: number
  /** HH:MM. */
  usage: string
}

/** Milliseconds that a trainer spent presenting lessons, on tasks, on assignments and evaluating. */
export type TrainerTimes = Record<'courseTime' | 'taskTime' | 'assiTime' | 'evalTime' | 'totalTime', number>

/** A row of `teacher-reports`. A trainer learns the days, `YYYY-MM-DD`, of nobody else. */
export interface TeacherUsage extends TrainerTimes {
  actor: string
  detailData: (TrainerTimes & { date: string })[]
}

/** Something that was worked on in a day, and for how many milliseconds. */
export interface WorkedOn {
  title: string
  sum: number
}

export type DayDetail = [
  { taskData: WorkedOn[] },
  { assiData: WorkedOn[] },
  { courseData: WorkedOn[] },
  { evalData: WorkedOn[] },
]

/** The answer of `teacherwise-usage`; `to_char` is HH:MM:SS, and `totalsum` is without evaluation. */
export interface UsageTotals {
  totalsum: { actor: string; name: PersonName | null; ms: number; to_char: string }[]
  alldata: { actor: string; verb: 'task' | 'assignment' | 'courseView'; to_char: string }[]
  evaluation: { actor: string; ms: number; to_char: string }[]
}

/** A day in `reports-all`: a number of logs, or for "assetDuration" a sum of milliseconds. */
export interface ActivityCount {
  createdat: string
  count?: number
  sum?: number
}
