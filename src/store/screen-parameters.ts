import type { Asset } from '@records/content/asset'
import type { AssetContent } from '@records/content/asset-content'
import type { Assignment } from '@records/work/assignment'
import type { AssignmentListItem } from '@records/work/assignment-state'
import type { ClassRef } from '@records/school/class-hierarchy'
import type { Enumeration } from '@records/school/def-record'
import type { Permission } from '@records/people/permission'
import type { CourseNode } from '@records/content/product'
import type { AssignmentReportRow, ClassReportRow, ReportedAssignment } from '@records/work/report-rows'
import type { Role } from '@records/people/role'
import type { SiteConfig, SiteProduct } from '@records/school/site-config'
import type { Task, TaskMediaItem } from '@records/work/task'
import type { User } from '@records/people/user'
import type { AttemptOutcome, TeacherEvaluation } from '@records/work/user-log'
import type { UserProfile } from '@records/people/user-profile'
import type { RouteLocationRaw } from 'vue-router'

/** An exercise to play. Its `asset_uid` may name its task as well: "asset|||task". */
export type ExerciseToPlay = Pick<Asset, 'asset_uid' | 'asset_name'> & { content: AssetContent | string }

/**
 * The record that a form is to change. Its opener may hand it over whole; the form knows only which one it is, and reads
 * it anew: the browser's Back leads to a form again, with what it was handed at first.
 */
export type ToChange<Row extends { uid: string }> = Pick<Row, 'uid'>

/** A role (`id` is its uid) under the label that its list of users has. */
export interface RoleTile {
  id: string
  value: string
}

/** An assignment to report on, and the classes that were ticked in the list of assignments. */
export interface AssignmentInClasses {
  assignment: AssignmentReportRow
  classes: string[]
}

/** One learner's work at an assignment. Without `back`, Close leads to the list of assignments. */
export interface LearnerAtAssignment {
  assignment: ReportedAssignment
  learner: { id: string; uname: string }
  back?: RouteLocationRaw
}

/** An exercise in a task of an assignment, at which attempts wait for the teacher. */
export interface EvaluationAssetRow {
  assignmetId: string
  taskId: string
  taskName: string
  assetId: string
  assetName: string
}

/** An exercise with one learner's answers in its `user_answer`. */
export interface EvaluationItem {
  assetID: string
  taskuid: string
  content: AssetContent
}

/** What each screen takes from its opener, by route name. */
export interface ScreenParameters {
  assignLearnerToParent: RoleTile
  assignTrainerToClass: RoleTile
  /** An assignment to change, or the uid of the task that a new one starts with. */
  assignTask: { assignment?: ToChange<Assignment>; assignment1?: string } | undefined
  assignmentDetail: { fulldata: AssignmentListItem }
  assignmentReportAssetList: LearnerAtAssignment
  assignmentReportLearners: AssignmentInClasses
  /** What a learner did in one sitting. */
  assignmentSummaryReport: {
    ExList: ExerciseToPlay[]
    assignmentID: string
    /** The sitting: `session_uid` of its records. */
    sessionUid: string
    /** An exam's length in milliseconds when its time ran out; otherwise the records tell the time. */
    totalTime?: number
  }
  /** `selectedClass` is the class that a review comes back to. */
  assignmentwiseHeatmap: AssignmentInClasses & { selectedClass?: string }
  'class-report': ClassRef
  classReportLearnerAssignmentList: { learner: ClassReportRow; classRef: ClassRef }
  /** A course of a product, or its library. `fromexe`: back from the player, to the level that opened it. */
  coursedynamic: {
    product: SiteProduct
    coursedata: CourseNode
    pagename: string
    inLibrary?: boolean
    fromexe?: boolean
  }
  courses: SiteProduct
  /** With a task the form changes it. */
  createTask: { task: ToChange<Task> } | undefined
  /** The tasks of one assignment, in place of one's own. */
  'task-list': { task: Task[]; assi: Assignment; author: string } | undefined
  taskDetail: { task: Task; author: string }
  taskdetail: { taskdetaildata: Task }
  taskEdit: { taskeditdata: ToChange<Task> }
  editAssignProduct: SiteProduct
  /** The enumeration's id. */
  editEnumeration: string
  enumerationDetail: { entry: Enumeration; recordUid: string }
  edituserProfile: { udata1: Pick<UserProfile, 'user_uid'>; exstraparams: ScreenParameters['viewUser'] }
  /** `uname` names the learner with the class; `pageData` leads back to the list of learners. */
  evaluateExContentPage: {
    ExList: [EvaluationItem]
    pagefrom: 'Evaluate'
    userLogId: number
    pageData: EvaluationAssetRow
    uname: string
  }
  /** The assignment's uid. */
  evaluateTaskAssets: string
  evaluateTaskAssetsLearner: EvaluationAssetRow
  'ex-content-page': {
    ExList: ExerciseToPlay[]
    /** Which screen opened the player: it decides on the options and on the way back. */
    pagefrom?: 'course' | 'assi-container' | 'lDashboard' | 'dashboard' | 'Report'
    assignmentID?: string
    defaults?: Assignment['defaults'] | ''
    /** Ids of the assets that a teacher evaluates. */
    evaluationExe?: string[]
    isExam?: boolean
    /** An exam's length in seconds. */
    examTime?: number
    /** "resume" goes on in the earlier sitting `sessionuidval`. */
    wheretostart?: 'resume' | 'restart'
    /** The places (from 0) to which Next leads, in this order; all when missing. */
    toDo?: number[]
    sessionuidval?: string
    /** The course level that opened the player, to return to. */
    course?: ScreenParameters['coursedynamic']
    /** "Report": the attempts that are reviewed, the teacher's word on them ({} before it is given), the way back. */
    userAnswer?: AttemptOutcome['userAnswer']
    teacherEval?: TeacherEvaluation
    backdata?: RouteLocationRaw
  }
  /** A page for each task, in the order played. */
  'ex-content-page-media': { ExList: { mediaData: TaskMediaItem; taskID: string }[][]; assignmentID: string }
  issueLC: undefined
  leaderBoard: AssignmentInClasses
  /** "update": the in-charge has asked for newer software. */
  login: 'update' | undefined
  productDetail: SiteProduct
  /** Without a list to go back to when the term is being closed. */
  promotelearners: RoleTile | undefined
  register: RoleTile
  /** The account that a pass code has found, and its school. */
  setCredential: { account: Pick<User, 'id' | 'uid' | 'username' | 'passcode' | 'site_uuid'>; school: SiteConfig }
  partnerlogin: { schoolId?: string; app_key?: string; app_token?: string; username?: string }
  studentAssignmentReport: LearnerAtAssignment
  thirdPartyLogin: { accessToken?: string; username?: string; siteUid?: string }
  users: RoleTile
  updatepermission: { udata: ToChange<Permission> }
  updaterole: { roledata: ToChange<Role> }
  viewpermission: { uid: string }
  /** The role's uid. */
  viewrole: { id: string }
  'view-profile': { from: 'dashboard' } | undefined
  /** `role` is the title of the person's role; `from` the list of users, or the search for a leaving certificate. */
  viewUser: { uid: string; role: string; from: RoleTile | 'issueLC' }
}
