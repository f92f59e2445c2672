import type { Asset } from '@records/content/asset'
import type { Assignment } from '@records/work/assignment'
import type { AssignmentListItem } from '@records/work/assignment-state'
import type { ContactVerification } from '@records/people/contact-verification'
import type { ClassLabel } from '@records/school/class-hierarchy'
import type { DefRecord } from '@records/school/def-record'
import type { FirstLearners } from '@records/school/first-learners'
import type { SetUpInput } from '@records/school/fresh-school'
import type { LoginResult } from '@records/people/login-result'
import type { MediaItem } from '@records/content/media-item'
import type { Permission } from '@records/people/permission'
import type * as Rows from '@records/work/report-rows'
import type { Role } from '@records/people/role'
import type { ExportedUser, RoleMember } from '@records/people/role-member'
import type { SiteRow } from '@records/school/site-config'
import type { MonthLog, SyncResult } from '@records/sync'
import type { Task } from '@records/work/task'
import type { NewTerm, TermProgress } from '@records/school/term-states'
import type { User } from '@records/people/user'
import type { UserLog } from '@records/work/user-log'
import type { UserProfile } from '@records/people/user-profile'
import type { WordEntry } from '@records/content/word-entry'

/** Equality, lists, and the operators that the site server knows ($in, $iLike, $select, $sort, $limit …). */
export type Query = Record<string, unknown>

export interface Page<Row> {
  total: number
  data: Row[]
}

/** A form says what it has found `before`, as record-forms.ts explains. */
export type Changes<Row> = Partial<Row> & { before?: Partial<Row> }

/** A service that keeps records. With `$limit: -1` it answers a plain list, with `$limit: 0` only the total. */
export interface RecordService<Row, OnlyWritten = unknown> {
  find(params: { query: Query & { $limit: -1 } }): Promise<Row[]>
  find(params?: { query?: Query }): Promise<Page<Row>>
  get(id: string | number, params?: { query?: Query }): Promise<Row>
  create(body: Partial<Row & OnlyWritten>): Promise<Row>
  patch(id: string | number, body: Changes<Row & OnlyWritten>, params?: { query?: Query }): Promise<Row>
  /** Without an id: every row that the query names. */
  patch(id: null, body: Changes<Row & OnlyWritten>, params: { query: Query }): Promise<Row[]>
  remove(id: null, params: { query: Query }): Promise<Row[]>
}

/** A service that answers one thing to `find`. */
export interface Answers<Answer> {
  find(params?: { query?: Query }): Promise<Answer>
}

/** A service that answers one thing to `get`. */
export interface AnswersFor<Answer> {
  get(id: string, params?: { query?: Query }): Promise<Answer>
}

/** Goes with the profile of a new person. Without name and password the account gets a pass code. */
export interface NewAccount {
  uid: string
  userName: string
  password: string
  password_recovery: User['password_recovery']
}

export interface OnlineUser {
  id: number
  uid: string
  nm: string
  roleTypeId: string
  activity_status: string
  belongs_to?: string
}

/** Who has come or changed since the stamp that was known, and who is `gone`. Without `gone`, `people` are all. */
export interface OnlineNews {
  stamp: string
  people?: OnlineUser[]
  gone?: string[]
}

/** The site server's services by name. */
export interface Services {
  assets: RecordService<Asset>
  assignment: RecordService<Assignment>
  /** With `read`, a patch is refused unless the record still holds that. */
  defs: RecordService<DefRecord, { read: DefRecord['keydata'] }>
  media: RecordService<MediaItem>
  permissions: RecordService<Permission>
  roles: RecordService<Role>
  tasks: RecordService<Task>
  'user-logs': RecordService<UserLog>
  'user-profile': RecordService<UserProfile, NewAccount>
  /** A password goes in, and never comes back. */
  users: RecordService<User, { password: string | null }>
  verification: RecordService<ContactVerification>

  'assignment-overview': Answers<Rows.OverviewRow[]>
  'get-assignment-filter': Answers<Page<Rows.AssignmentReportRow>>
  'get-dashboard-learner-leaderboard-data': AnswersFor<{ data: Rows.ClassRankingRow[] }>
  'get-heatmap-data': AnswersFor<{ classesList: ClassLabel[] }> & Answers<{ finalData: Rows.HeatmapRow[] }>
  'get-leader-board-data': Answers<Rows.LeaderBoardRow[]>
  getclassreport: Answers<Page<Rows.ClassReportRow>>
  'learners-assignment-list': Answers<Page<Rows.LearnerAssignmentRow>>
  /** A class without learners is answered as an empty list. */
  'learners-report': AnswersFor<[] | { learnersReportData: Rows.LearnerUsageRow[] }> &
    Answers<{ FinalArray: Rows.AssignmentUsageRow[] }>
  'reports-all': Answers<{ data: Rows.ActivityCount[] }>
  'teacher-reports': {
    find(params: { query: Query & { reportType: 'teacherWise' } }): Promise<Rows.TeacherUsage[]>
    find(params: { query: Query & { reportType: 'dateWiseDetailReport' } }): Promise<Rows.DayDetail>
  }
  'teacherwise-usage': Answers<Rows.UsageTotals>

  'default-school-setup-student': { create(divisions: FirstLearners[]): Promise<unknown> }
  'school-term': Answers<TermProgress> & {
    patch(step: 'stop' | 'roll-numbers', body: object): Promise<unknown>
    create(term: NewTerm): Promise<unknown>
  }

  'add-dynamic-roles-permissions': {
    create(body: Partial<SetUpInput> & { site_uuid: string; ticket: string }): Promise<unknown>
  }
  /** `find` answers once the product's media are copied. */
  'add-product-data': Answers<unknown> & { patch(id: null, body: object, params: { query: Query }): Promise<string> }
  'get-branding-media': Answers<unknown>
  'load-media-from-live': Answers<unknown>
  'product-update-from-live': Answers<{ message: string; status: number }>
  'set-up': Answers<SetUpInput> & AnswersFor<{ username: string; password: string }>
  'site-config': Answers<Page<SiteRow>>
  'sync-database': {
    /** A text says why the run has not completed. */
    patch(id: null, body: { siteUuid?: string }): Promise<SyncResult | string>
    find(params: { query: { readLog: true; logFile: string } }): Promise<MonthLog>
    /** The years that have logs, or the months of one, in their order. */
    find(params: { query: { getYearList: boolean; dir?: string } }): Promise<number[]>
  }
  'third-party-user-details': Answers<LoginResult>

  'android-playstore-version': Answers<string>
  'files-read': {
    get(id: string): Promise<unknown>
    patch(id: string, body: { customer_uuid: string }): Promise<unknown>
  }
  'get-assignment-by-status': Answers<Page<AssignmentListItem>>
  'get-media-end-point': Answers<string>
  'get-server-role': Answers<string>
  'get-server-type': Answers<string>
  'get-svg-content': Answers<string>
  'get-words': Answers<WordEntry[]>
  getRoleOfUsersData: Answers<RoleMember[]>
  getUserData: Answers<ExportedUser[]> & {
    /** Deletes the people for good. */
    patch(id: null, body: Partial<User>, params: { query: { uid: string[] } }): Promise<unknown>
  }
  'load-audio-for-waves': Answers<ArrayBuffer>
  'load-product-json': Answers<{ course_data: string }[]>
  'remove-uploaded-file': { remove(id: null, params: { query: { files: string[] } }): Promise<unknown> }
  uploads: {
    /** A part of a file says which file it is (`uid`) and where it begins (`from`). The last one is answered with the id. */
    create(body: {
      uid: string
      type?: string
      uri: string
      user_id?: string | number | null
      from: number
      hasMore: boolean
    }): Promise<{ id: string }>
  }
  /** `get` answers the raised hands, `patch` raises or lowers one. */
  'who-is-online': {
    find(params: { query: { known: string; onlyChanges: true } }): Promise<OnlineNews>
    get(id: 1): Promise<Pick<OnlineUser, 'uid' | 'nm'>[]>
    patch(id: 1, body: object, params: { query: { uid: string; status: 'true' | 'false' } }): Promise<unknown>
  }
}
